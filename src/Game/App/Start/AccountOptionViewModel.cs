/*
 * Draws one account as a button with its name, the end of its id and two dates. Show lays out what
 * the model holds at once, then follows its Observable, so a row can appear before the account's
 * details have arrived and fill in later. Both ways go through LayOut, which sets every label
 * anew, and Tell hides those without a text.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui;
using Fieldmark.Client.Ui.Widgets;

namespace Fieldmark.Game.App.Start;

/// <summary>One account of the list: whose it is, and since when.</summary>
public sealed class AccountOptionViewModel : ModelView<AccountOptionModel>
{
    /// <summary>
    /// AccountPickerViewModel multiplies this to size its scroll area, so the row must really be
    /// this tall.
    /// </summary>
    public const float Height = 148;

    readonly Button _button = new();
    readonly Label _name = Plain("", Letters.Dela(40)), _id = Quiet(), _createdAt = Quiet(), _lastUsed = Quiet();
    readonly CtaViewModel _cta = new();

    public AccountOptionViewModel()
    {
        _name.Wrap = false;
        this.Tall(Height)
            .Children(_button.And(new ButtonAudio()).And(new PressLook()).And(new Box { Colour = Palette.Ground, Radius = 24 }).Children(
                new Row { Spacing = 24, Padding = new Insets(28, 0), Alignment = new Vector2(0, 0.5f) }.Children(
                    Icon("user-circle", 72, Palette.Quiet),
                    new Column { Spacing = 2, Alignment = new Vector2(0, 0.5f) }.Grow().Children(
                        SideBySide(24).Tall(52)
                            .Children(_name.And(new LayoutElement { PreferredWidth = 0, FlexibleWidth = 1 }), _id),
                        new Row { Spacing = 24 }.Tall(42).Children(_lastUsed, _createdAt)),
                    Icon("caret-right", 44, Palette.Quiet)),
                _cta.At(70, 24, 44, 44)));
    }

    /// <summary>
    /// Looks up Model at the moment of the click, so one handler serves whichever model is set, and
    /// none means nothing happens.
    /// </summary>
    protected override void Awake() => _button.Clicked += () => Model?.OnPressed();

    protected override void Show(AccountOptionModel model)
    {
        LayOut(model);
        Follow(model.Observable, LayOut);
    }

    /// <summary>
    /// Of the id at most six characters show: "01a2b1bcc8107bbcaac477e12ef12284" gives "f12284", a
    /// shorter id appears whole, and an empty one hides its label.
    /// </summary>
    void LayOut(AccountOptionModel model)
    {
        _name.Text = model.Name;
        _cta.Model = model.CtaModel;
        // Ids are long; the end tells two accounts apart.
        Tell(_id, model.AccountId.Length > 0 ? new("account.id", model.AccountId[^Math.Min(6, model.AccountId.Length)..]) : null);
        Tell(_lastUsed, Date("account.lastUsed", model.LastUsedTime));
        Tell(_createdAt, Date("account.createdAt", model.CreatedAtTime));
    }

    static void Tell(Label label, LocTextData? text)
    {
        label.Object.Active = text != null;
        label.LocText = text;
    }

    /// <summary>
    /// An unknown date gives null, which makes Tell hide the label.
    /// </summary>
    static LocTextData? Date(LocalizedString text, DateTime? date) =>
        date is { } known ? new(text, UiUtils.DateTimeParameters(known)) : null;

    static Label Quiet()
    {
        var label = Plain("", Letters.Condensed(32, Palette.Quiet));
        label.Wrap = false;
        return label;
    }
}
