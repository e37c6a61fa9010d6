namespace Fieldmark.Engine.Layout;

/// <summary>Lays out what was marked since the last frame, and nothing else.</summary>
sealed class LayoutPass(Runtime runtime)
{
    /// <summary>Layouts that keep disturbing each other must not stop the frame.</summary>
    const int MaxRounds = 32;

    List<SceneObject> _marked = [], _current = [];
    SceneObject? _arranging;

    public void Mark(SceneObject top)
    {
        top.IsMarked = true;
        _marked.Add(top);
    }

    /// <summary>Whether this size change comes from the arrangement that is under way and will reach the object by itself.</summary>
    public bool IsArranging(SceneObject changed)
    {
        if (_arranging == null)
            return false;
        for (var at = changed; at != null; at = at.Parent)
        {
            if (at == _arranging)
                return true;
            if (at.Parent?.Get<ILayoutGroup>() == null)
                return false;
        }
        return false;
    }

    public void Run()
    {
        for (var round = 0; _marked.Count > 0; round++)
        {
            if (round == MaxRounds)
            {
                runtime.Log.Warning("The layout does not come to rest.", _marked[0]);
                foreach (var top in _marked)
                    top.IsMarked = false;
                _marked.Clear();
                return;
            }
            (_marked, _current) = (_current, _marked);
            foreach (var top in _current)
            {
                top.IsMarked = false;
                if (!top.IsActiveInScene)
                    continue;
                _arranging = top;
                runtime.Guard(top, static o => Arrange(o));
                _arranging = null;
            }
            _current.Clear();
        }
    }

    public static void Arrange(SceneObject top)
    {
        Arrange(top, Axis.Horizontal);
        Arrange(top, Axis.Vertical);
    }

    static void Arrange(SceneObject at, Axis axis)
    {
        // An object finds its own size before it shares it out.
        if (!Control(at, axis, groups: false) & !Control(at, axis, groups: true))
            return;
        for (var i = 0; i < at.Children.Count; i++)
            if (at.Children[i].Active)
                Arrange(at.Children[i], axis);
    }

    static bool Control(SceneObject at, Axis axis, bool groups)
    {
        var found = false;
        for (var i = 0; i < at.Components.Count; i++)
        {
            if (at.Components[i] is not ILayoutController controller || controller is ILayoutGroup != groups || !at.Components[i].Enabled)
                continue;
            controller.Arrange(axis);
            found = true;
        }
        return found;
    }
}
