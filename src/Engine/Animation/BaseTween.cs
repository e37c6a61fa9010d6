namespace Fieldmark.Engine.Animation;

/// <summary>Moves one property of its object between two values. Forward means towards the end value.</summary>
public abstract class BaseTween : Component
{
    /// <summary>Animates from the other end, whatever is shown now. Awaiting it ends as cancelled when something else takes over.</summary>
    public abstract Task Play(bool forward);

    /// <summary>Animates from what is shown now, unless this was asked for already.</summary>
    public abstract Task SetState(bool forward);

    /// <summary>Jumps there.</summary>
    public abstract void Snap(bool forward);
}

/// <summary>Moves one property of its object between named values.</summary>
public abstract class BaseDictionaryTween : Component
{
    public abstract Task Play(string start, string end);

    public abstract Task SetState(string key);

    public abstract void Snap(string key);
}
