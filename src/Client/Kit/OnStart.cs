namespace Fieldmark.Client.Kit;

/// <summary>Sets a test scene going once it is live.</summary>
public sealed class OnStart(Action begin) : Component
{
    protected override void Start() => begin();
}
