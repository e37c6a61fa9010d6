using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.Match.Tutorial;

/// <summary>Explains a rule that has no single place on the screen. Whoever shows it hides it again.</summary>
public sealed class FtuePopupViewModel : Component, IViewModel<FtuePopupModel?>
{
    public FtuePopupViewModel(LocalizedString title, LocalizedString text)
    {
        var ok = Button("common.ok").Tall(116);
        var rule = Text(text, Letters.Condensed(44, Palette.Quiet));
        var popup = new Popup(Text(title, Letters.Dela(60)), null, rule, Gap(20), ok) { BackButton = ok };
        popup.CloseButton.Hidden();
        ok.Clicked += () => Model?.OnClosed?.Invoke();
        this.Hidden().Children(popup.Blurred());
    }

    public FtuePopupModel? Model { get; set; }
}
