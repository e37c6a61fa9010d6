/*
 * Lays out one row of the level list from a SeasonPassLevelModel and gives the scrolling list its
 * view type. The constructor places the parts once at fixed coordinates; Show then changes only
 * colours, texts, visibility and child models. The line of experience is made of two HalfLine
 * pieces in each row, which meet those of the neighbouring rows, and the rewards go to two
 * containers that lay out their own tiles.
 */
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.SeasonPass;

/// <summary>A level's tag on the line of experience, between its two rewards. A row without rewards explains the ones below it.</summary>
public sealed class SeasonPassLevelViewModel : ModelView<SeasonPassLevelModel>
{
    /// <summary>
    /// The screen hands this to the list as PrefabSize, and the coordinates below are made for it:
    /// the borders start at 6 and are 264 high, which leaves 6 beneath.
    /// </summary>
    public const float Height = 276;

    readonly Box _tag = new() { Radius = 56, Edge = 10, EdgeColour = Palette.Ground };
    readonly Label _levelText = Plain("", Letters.Figures(52), TextAlign.Centre);
    readonly HalfLine _previous = new(0), _next = new(Height / 2);
    readonly SeasonPassRewardContainerViewModel _freeRewards = Rewards(), _paidRewards = Rewards();
    readonly RewardBorder _freeBorder = new(), _paidBorder = new();
    readonly Box _lock = Disc("lock-key", 68, Palette.Lamp, Palette.Ink);
    readonly Box _lockPlace;
    readonly Label _freeNote = Note(), _paidNote = Note();

    public SeasonPassLevelViewModel() => this.Children(
        _previous,
        _next,
        _tag.Centred(176, 112).Children(_levelText),
        _freeRewards.At(40, 20, 380, 236),
        _paidRewards.At(660, 20, 380, 236),
        _freeBorder.At(26, 6, 408, 264),
        _paidBorder.At(646, 6, 408, 264),
        new Box { Colour = Palette.Ground, Radius = 42 }.Centred(84, 84, x: 92).Children(_lock.Centred(68, 68)).Out(out _lockPlace),
        _freeNote.At(56, 20, 348, 236),
        _paidNote.At(676, 20, 348, 236));

    protected override void Show(SeasonPassLevelModel model)
    {
        _levelText.Text = Counts.InThousands(model.Level);
        (_tag.Colour, _levelText.Colour) = model.Highlighted ? (Palette.Flare, Palette.Ink) : (Palette.Ink, Palette.Chalk);
        _previous.Show(model.PreviousLevelProgress);
        _next.Show(model.NextLevelProgress);
        _freeRewards.Model = model.FreeRewards;
        // The container copies this plain property to its tiles in OnBeforeChildLayout, so it has
        // to be set before the model that they are laid out for.
        _paidRewards.IsCovered = model.PaidRewardsLocked;
        _paidRewards.Model = model.PaidRewards;
        _freeBorder.Show(model.FreeRewards, isCovered: false);
        _paidBorder.Show(model.PaidRewards, model.PaidRewardsLocked);
        // A level without paid rewards gets no lock, as the pattern fails for a null list and for
        // an empty one.
        _lockPlace.Object.Active = model.PaidRewardsLocked && model.PaidRewards.Models is { Count: > 0 };
        _lock.Colour = model.Highlighted ? Palette.Lamp : Palette.Ink;
        _lock.Object.FindAll<Shape>().Single().Colour = model.Highlighted ? Palette.Ink : Palette.Quiet;
        // Only a row without progress from above shows the notes, which take the room of the
        // rewards.
        _freeNote.Object.Active = _paidNote.Object.Active = model.PreviousLevelProgress == null;
        _freeNote.LocText = model.BeginsRepeating ? "pass.notes.repeats" : "pass.notes.earn";
        _paidNote.LocText = model.BeginsRepeating ? "pass.notes.again" : "pass.notes.paid";
    }

    static Label Note() => Text("", Letters.Condensed(36, Palette.Quiet), TextAlign.Centre);

    static SeasonPassRewardContainerViewModel Rewards() =>
        new SeasonPassRewardContainerViewModel { Template = static () => new() }.And(new Row { Spacing = 12 });

    /// <summary>The piece of the line above or below the tag. It fills downwards.</summary>
    sealed class HalfLine : Component
    {
        readonly Box _filled = new() { Colour = Palette.Flare };

        // A little more than its share, so that no seam shows between two rows in a small window either.
        public HalfLine(float top) => this.At(530, top, 20, Height / 2 + 3).And(new Box { Colour = Palette.Ink }).Children(_filled);

        public void Show(float? progress)
        {
            // Null means that there is no neighbour on this side and hides the piece, while 0
            // leaves its dark, unfilled line in sight.
            Object.Active = progress != null;
            // At 175 experience, the upper half of level 200 after level 100 stands for 150 to
            // 200, so its share is 0.5 and 70.5 of its height of 141 is filled.
            _filled.Tall((progress ?? 0) * Object.Height);
        }
    }
}

/// <summary>Scrolls through the levels.</summary>
public sealed class SeasonPassLevelContainerViewModel
    : BaseLargeCapacityContainerViewModel<SeasonPassLevelViewModel, SeasonPassLevelContainerModel, SeasonPassLevelModel>;
