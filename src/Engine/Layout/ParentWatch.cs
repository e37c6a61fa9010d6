namespace Fieldmark.Engine.Layout;

/// <summary>Has an object laid out again whenever its parent changes its size or is another one, until this is disposed.</summary>
sealed class ParentWatch : IDisposable
{
    readonly SceneObject _object;
    SceneObject? _parent;

    public ParentWatch(SceneObject target)
    {
        _object = target;
        _object.ParentChanged += Follow;
        Follow();
    }

    public void Dispose()
    {
        _object.ParentChanged -= Follow;
        Unfollow();
    }

    void Follow()
    {
        Unfollow();
        _parent = _object.Parent;
        if (_parent != null)
            _parent.Resized += _object.MarkForLayout;
        _object.MarkForLayout();
    }

    void Unfollow()
    {
        if (_parent != null)
            _parent.Resized -= _object.MarkForLayout;
        _parent = null;
    }
}
