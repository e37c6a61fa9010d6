/*
 * Stacks the device's accounts above the platform's in one scrolling column inside a popup. Show
 * hands each list its model through Fill, which also returns the height that list needs. The sum,
 * with the heading if it shows, sets the height of the scroll area up to a limit. The heights are
 * reckoned here rather than measured, so they must match the spacing of the columns.
 */
using Fieldmark.Client.Core.Mvvm;

namespace Fieldmark.Game.App.Start;

/// <summary>The popup with the accounts. Long lists are scrolled.</summary>
public sealed class AccountPickerViewModel : ModelView<AccountPickerModel>
{
    const float Gap = 16, Heading = 56, LongestList = 1180;

    readonly SceneObject _scroll;
    readonly Column _lists;
    readonly AccountOptionContainerViewModel _secretAccounts = List(), _platformAccounts = List();
    readonly Label _platformHeading = Text("account.ofPlatform", Letters.Condensed(36, Palette.Quiet)).Tall(Heading);
    readonly Popup _popup;

    public AccountPickerViewModel()
    {
        _lists = new Column { Spacing = Gap }.Children(_secretAccounts, _platformHeading, _platformAccounts);
        _scroll = Scrolling(_lists).Blocking();
        this.Children(Popup("account.choose", _scroll).Out(out _popup).Blurred());
    }

    protected override void Awake() => _popup.CloseButton.Clicked += () => Model?.OnCancelPressed();

    protected override void Show(AccountPickerModel model)
    {
        var (own, platform) = (model.SecretAccountOptionsContainerModel, model.PlatformAccountOptionsContainerModel);
        var height = Fill(_secretAccounts, own) + Fill(_platformAccounts, platform);
        // The heading only separates two lists. It goes by null, not by count, so an empty list
        // should come as null, as InitScreenLocationLoader passes it.
        _platformHeading.Object.Active = own != null && platform != null;
        if (_platformHeading.Object.Active)
            height += Heading + 2 * Gap;
        // Two own accounts and one of the platform need 312 + 148 + 88 = 548. Eight in a single
        // list would need 1296, so they get 1180 and scroll.
        _scroll.Tall(Math.Min(height, LongestList));
    }

    static float Fill(AccountOptionContainerViewModel list, AccountOptionContainerModel? model)
    {
        var count = model?.Models?.Count ?? 0;
        list.Object.Active = count > 0;
        list.Model = model;
        // Gaps lie only between rows, hence one less than the count: two rows take 2 * 164 - 16 =
        // 312. Zero is handled apart, or it would give -16.
        return count == 0 ? 0 : count * (AccountOptionViewModel.Height + Gap) - Gap;
    }

    static AccountOptionContainerViewModel List() =>
        new AccountOptionContainerViewModel { Template = static () => new() }.And(new Column { Spacing = Gap });

    [TestScene("account-picker")]
    static SceneObject Try()
    {
        var view = new AccountPickerViewModel
        {
            Model = new(
                new() { Models = [Option("Zoë Marchetti", true), Option("Northgate Rovers", false)] },
                new() { Models = [Option("An account whose name is much too long for any list of accounts", false)] },
                static () => { }),
        };
        return new SceneObject("Scene", new StartFrame(), view);

        static AccountOptionModel Option(string name, bool isNew) =>
            new(isNew, "01a2b1bcc8107bbcaac477e12ef12284", static () => { })
            {
                Name = name, CreatedAtTime = new DateTime(2026, 8, 14), LastUsedTime = new DateTime(2026, 11, 28),
            };
    }
}
