/*
 * Turns each InitScreenModel into the start screen. The constructor builds the frame, the buttons
 * and the popups once, Awake wires the buttons, and Show then only switches parts on or off and
 * passes the sub-models on. The bar works apart from the model: its owner sets Progress, and
 * Update moves the bar towards it frame by frame.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Platform.SignIn;

namespace Fieldmark.Game.App.Start;

/// <summary>The first picture, with a bar that fills, or with buttons when the player has to choose.</summary>
public sealed class InitScreenViewModel : ModelView<InitScreenModel>
{
    /// <summary>Parts of the bar that it fills in a second, so that a short start is seen to move and a long step doesn't jump.</summary>
    const float Speed = 2.5f;

    readonly StartFrame _frame = new();
    readonly Button _newAccountButton = Button("start.begin", textSize: 54),
        _selectAccountButton = Button("start.selectAccount", textSize: 50);
    readonly PlatformLoginButtonViewModel _platformLoginButton = new();
    readonly AccountPickerViewModel _accountPicker = new();
    readonly Popup _platformIsNew;
    readonly Button _platformIsNewButton;
    readonly Label _adTracking = Text("start.adTracking", Letters.Condensed(40), TextAlign.Centre).At(110, 1620, 860, 110);

    public InitScreenViewModel()
    {
        _platformIsNew = Notice("account.platformIsNew.title", "account.platformIsNew.description", "common.ok", out _platformIsNewButton)
            .Blurred();
        _frame.Choices.Add(new Column { Spacing = 24, Alignment = new Vector2(0.5f) }.Children(
            _newAccountButton.Tall(116), _selectAccountButton.Tall(116), _platformLoginButton.Tall(116)));
        // The three overlays stay hidden until Show finds in the model that they are needed.
        this.Children(_frame, _adTracking.Hidden(), _accountPicker.Hidden(), _platformIsNew.Hidden());
    }

    /// <summary>From 0 to 1; the bar follows.</summary>
    public float Progress { get; set; }

    protected override void Awake()
    {
        // The handlers look up Model at the moment of the click, so they call the newest model's
        // actions without being wired again. Subscribing in Show would add another handler with
        // each model. A missing action makes the click do nothing.
        _newAccountButton.Clicked += () => Model?.OnNewAccountClicked?.Invoke();
        _platformIsNewButton.Clicked += () => Model?.OnPlatformIsNewDismissed?.Invoke();
        _selectAccountButton.Clicked += () => Model?.OnSelectAccountClicked?.Invoke();
    }

    protected override void Update()
    {
        // With the bar at 0.2, Progress at 0.6 and a frame of 0.04 s, the bar moves by 0.1 to 0.3.
        // When Progress falls, as when a run begins anew, the bar drops at once instead of sliding
        // back.
        var bar = _frame.Progress;
        // At the end nothing waits for the bar.
        bar.Value = Progress < bar.Value || Progress >= 1 ? Progress : Math.Min(Progress, bar.Value + Speed * Runtime.Time.Delta);
    }

    protected override void Show(InitScreenModel model)
    {
        _frame.Version.Text = model.BuildInfoString;
        _frame.Status.LocText = model.StatusText;
        _frame.Choices.Active = model.AccountRequired;
        _adTracking.Object.Active = model.AdTrackingRequired;
        // Bar and status give way to either question, as the choices and the advert text take up
        // their part of the screen.
        _frame.Status.Object.Active = _frame.Progress.Object.Active = !model.AccountRequired && !model.AdTrackingRequired;
        // One of these two buttons shows at a time, depending on whether there are accounts to
        // choose from.
        _newAccountButton.Object.Active = !model.AccountsAvailable;
        _selectAccountButton.Object.Active = model.AccountsAvailable;
        _platformLoginButton.Object.Active = model.PlatformLoginButtonModel != null;
        _platformLoginButton.Model = model.PlatformLoginButtonModel;
        _accountPicker.Model = model.AccountPickerModel;
        _accountPicker.Object.Active = model.AccountPickerModel != null;
        _platformIsNew.Object.Active = model.OnPlatformIsNewDismissed != null;
    }

    [TestScene("start-begin")]
    static SceneObject Begin() => Try(new() { BuildInfoString = "Version 1.0.0", StatusText = "loading.fallback", AccountRequired = true });

    [TestScene("start-accounts")]
    static SceneObject ChooseAccount() => Try(new()
    {
        BuildInfoString = "Version 1.0.0", StatusText = "loading.fallback", AccountRequired = true, AccountsAvailable = true,
        PlatformLoginButtonModel = new("account.connect", "link", LoggedIn: false, Connected: false, static () => { }),
    });

    /// <summary>
    /// No loader stands behind these scenes, so actions that the model leaves out stay null and
    /// their buttons do nothing.
    /// </summary>
    static SceneObject Try(InitScreenModel model) => new InitScreenViewModel { Model = model };
}
