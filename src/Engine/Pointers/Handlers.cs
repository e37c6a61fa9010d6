namespace Fieldmark.Engine.Pointers;

/// <summary>
/// A component that makes its object something a pointer can meet. Events go to the nearest object that handles them, upwards.
/// </summary>
public interface IPointerTarget;

public interface IPointerPress : IPointerTarget { void OnPress(PointerData pointer); }

/// <summary>Told to whatever was told of the press, wherever the pointer is by then; also when a drag takes over.</summary>
public interface IPointerRelease : IPointerTarget { void OnRelease(PointerData pointer); }

/// <summary>Told when the pointer comes over the object or anything below it.</summary>
public interface IPointerEnter : IPointerTarget { void OnEnter(PointerData pointer); }

public interface IPointerExit : IPointerTarget { void OnExit(PointerData pointer); }

/// <summary>Pressed and let go over the same object without a drag.</summary>
public interface IPointerClick : IPointerTarget { void OnClick(PointerData pointer); }

/// <summary>Told with the press that a drag may follow.</summary>
public interface IPotentialDrag : IPointerTarget { void OnPotentialDrag(PointerData pointer); }

public interface IBeginDrag : IPointerTarget { void OnBeginDrag(PointerData pointer); }

/// <summary>What can be dragged. Told of every move.</summary>
public interface IDrag : IPointerTarget { void OnDrag(PointerData pointer); }

public interface IEndDrag : IPointerTarget { void OnEndDrag(PointerData pointer); }

/// <summary>Something was let go here. Told before whatever was dragged hears that the drag is over.</summary>
public interface IDrop : IPointerTarget { void OnDrop(PointerData pointer); }

public interface IScroll : IPointerTarget { void OnScroll(PointerData pointer); }

/// <summary>A widget that becomes the selected one when it is pressed.</summary>
public interface ISelectable : IPointerTarget;

/// <summary>A selected widget that takes what is typed.</summary>
public interface ITextTarget : ISelectable
{
    bool WantsText { get; }

    /// <summary>Where the text stands, for the window of an input method.</summary>
    SKRect CaretOnStage { get; }

    void OnText(string text);

    /// <summary>A key went down or repeats itself.</summary>
    void OnKey(string key);

    /// <summary>Something else, or nothing, is selected now. Whatever the player has pressed instead hears of it later.</summary>
    void OnTurnedFrom() { }
}
