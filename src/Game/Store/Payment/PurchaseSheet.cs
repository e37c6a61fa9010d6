/*
 * Asks the player to confirm a purchase for money and hands the answer back as a task. Ask fills
 * in name and price, switches the sheet on and waits on _answer; the two buttons, and Escape by
 * way of the cancel button, complete it through Answer. The sheet doesn't close itself: the caller
 * ends with Hide, whatever the answer was. Ask and Hide share _answer, by which Hide can tell
 * whether a newer question has come meanwhile.
 */
using System.Reactive.Linq;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>Where the player says yes to a purchase for money. It lies over every screen, as the sheet of a platform would.</summary>
public sealed class PurchaseSheet : Component
{
    readonly Popup _popup;
    readonly Label _name = Plain("", Letters.Bold(46)).Grow(), _price = Plain("", Letters.Dela(54, Palette.Lamp), TextAlign.Right);
    readonly Button _confirm = Button("store.sheet.confirm").Wide(480), _cancel = Button("common.cancel", ButtonLook.RaisedOnPanel);
    IFrontendService? _frontend;
    ISceneNavigator? _navigator;
    TaskCompletionSource<bool>? _answer;

    public PurchaseSheet()
    {
        _popup = Popup("store.sheet.title",
            ListRow(_name, _price).Out(out var product),
            new Row { Spacing = 22, Padding = new Insets(0, 20), Alignment = new Vector2(0, 0.5f) }.Children(
                Icon("info", 56, Palette.Go),
                Text("store.sheet.noMoney", Letters.Condensed(42)).Grow()),
            new Row { Spacing = 16 }.Tall(124).Children(_cancel.Wide(344), _confirm)).Blurred();
        product.Object.Get<Box>()!.Colour = Palette.Ink;
        _popup.CloseButton.Hidden();
        _confirm.Clicked += () => Answer(true);
        _cancel.Clicked += () => Answer(false);
        this.Hidden().Children(_popup);
    }

    void Initialise(IFrontendService? frontend, ISceneNavigator? navigator) => (_frontend, _navigator) = (frontend, navigator);

    /// <summary>Answers whether the player wants it. The sheet stays until it is hidden.</summary>
    public async Task<bool> Ask(PlatformProduct product)
    {
        // Without a frontend, or when no offer carries this product id, the id itself serves as
        // the name, as "Welcome bundle" would in the test scene.
        var offers = _frontend == null ? null : await _frontend.OnStoreItemsChanged.FirstAsync();
        var offer = offers?.FirstOrDefault(item => item.StoreId == product.ProductId);
        _name.LocText = offer?.Title() ?? StoreItemExtensions.AsWritten(product.ProductId);
        _price.Text = product.Price;
        _answer = new();
        ShowWaiting(false);
        // One that is still on its way out comes in anew.
        Object.Active = false;
        Object.Active = true;
        return await _answer.Task;
    }

    public async void Hide()
    {
        // Leaving takes time, and Ask may put a new question during it. _answer is then another
        // object, and the sheet must stay on for it.
        var answered = _answer;
        await _popup.Leave();
        if (_answer == answered && !IsDestroyed)
            Object.Active = false;
    }

    /// <summary>
    /// Bound to being enabled, so that whatever switches the sheet off also gives the back button
    /// free again.
    /// </summary>
    protected override void OnEnable() => _navigator?.DisableBackButton(BackButtonDisableReason.PurchaseSheet, true);

    protected override void OnDisable() => _navigator?.DisableBackButton(BackButtonDisableReason.PurchaseSheet, false);

    protected override void Update()
    {
        if (Runtime.Input.WasPressed("Escape"))
            _cancel.Click();
    }

    void Answer(bool isWanted)
    {
        ShowWaiting(isWanted);
        // A second press finds the task completed, and TrySetResult then merely returns false
        // where SetResult would throw.
        _answer?.TrySetResult(isWanted);
    }

    void ShowWaiting(bool isWaiting)
    {
        _confirm.Interactable = _cancel.Interactable = !isWaiting;
        _confirm.Label().LocText = isWaiting ? "store.waiting" : "store.sheet.confirm";
    }

    [TestScene("store-purchase-sheet")]
    static SceneObject Try()
    {
        var sheet = new PurchaseSheet();
        sheet.Ask(new("Welcome bundle", "$2.99")).RunOn();
        return Page(sheet);
    }
}
