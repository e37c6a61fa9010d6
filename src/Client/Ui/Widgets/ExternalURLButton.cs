namespace Fieldmark.Client.Ui.Widgets;

/// <summary>Lets the button that it is put on open a page outside the game.</summary>
public sealed class ExternalURLButton(string url = "") : Component
{
    public string Url { get; set; } = url;

    protected override void Start() => Object.Get<Button>()?.Clicked += () => Runtime.Device.OpenUrl(Url);
}
