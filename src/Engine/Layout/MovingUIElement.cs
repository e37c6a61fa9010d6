namespace Fieldmark.Engine.Layout;

/// <summary>A panel that slides, and tells those who keep clear of it while it does.</summary>
public abstract class MovingUIElement : Component
{
    public abstract IObservable<bool> OnMovingChanged { get; }
}
