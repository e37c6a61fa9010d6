/*
 * Shows the platform sign-in as a button with an icon and a label, and passes clicks to the model.
 * The button is built once, and Show only swaps the icon and the text.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.PlayerState.Account;

namespace Fieldmark.Client.Platform.SignIn;

/// <summary>Signs the player in with the platform, and says whether that has been done.</summary>
public sealed class PlatformLoginButtonViewModel : ModelView<PlatformLoginButtonModel>
{
    readonly Button _button;
    readonly Shape _icon = Icon("link", 46);
    readonly Label _label = Text("account.connect", Letters.Dela(42));

    public PlatformLoginButtonViewModel(ButtonLook? look = null)
    {
        _label.Wrap = false;
        // The look hands over its text colour whenever it applies, and icon and label both take it
        // so that they match.
        _button = Pressable(
            look ?? ButtonLook.Raised,
            new Row { Spacing = 20, Padding = new Insets(28, 0), Alignment = new Vector2(0.5f) }.Children(_icon, _label),
            next => _label.Colour = _icon.Colour = next.Text);
        this.Children(_button);
    }

    protected override void Awake() => _button.Clicked += () => Model?.OnLoginClicked();

    protected override void Show(PlatformLoginButtonModel model)
    {
        _icon.Path = Art.Icons.Path(model.ServiceIcon);
        // The platform's name wins while the player is signed out, even if the account is
        // connected. Only a signed-in player or a nameless platform gets the other two texts.
        _label.LocText = !model.LoggedIn && !model.ServiceName.IsEmpty ? model.ServiceName
            : model.Connected ? "account.connected"
            : "account.connect";
    }
}
