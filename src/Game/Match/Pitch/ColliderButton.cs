using System.Reactive;
using System.Reactive.Subjects;

namespace Fieldmark.Game.Match.Pitch;

/// <summary>A button on something that lies in space.</summary>
public sealed class ColliderButton : Widget, IPointerClick
{
    readonly Subject<Unit> _clicks = new();

    /// <summary>Where it can be met, if that is not simply all of it.</summary>
    public HitArea? ButtonCollider { get; init; }

    /// <summary>While it is off it lets pointers through.</summary>
    public bool DisableCollider { get; init; }

    public IObservable<Unit> OnClicked => _clicks;

    public void OnClick(PointerData pointer)
    {
        if (CanBeUsed)
            _clicks.OnNext(Unit.Default);
    }

    protected override void Start()
    {
        StateChanged += _ => UpdateCollider();
        UpdateCollider();
    }

    void UpdateCollider()
    {
        if (DisableCollider)
            ButtonCollider?.Enabled = Interactable;
    }
}
