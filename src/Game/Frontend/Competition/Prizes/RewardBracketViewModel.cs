/*
 * Draws one step of the table as a ticket, with title, places and standing on the stub and the
 * prizes to the right of it. The constructor places the parts for all standings, and Show only
 * switches them and sets colours and texts. A step is the player's own, locked, or below his and
 * so included, and exactly one of chip, lock and "also yours" line is visible for each.
 */
using Fieldmark.Art;
using Fieldmark.Client.Core.Mvvm;
using Fieldmark.Client.Ui.Lists;

namespace Fieldmark.Game.Frontend.Competition.Prizes;

/// <summary>The ticket of a step. The player's own is bright, those above it are dim and locked.</summary>
public sealed class RewardBracketViewModel : ModelView<RewardBracketModel>
{
    const float Height = 372, Stub = 330;

    readonly Box _stub = new();
    readonly Label _bracketTitleText = Plain("", Letters.Dela(44)), _places = Text("", Letters.Condensed(36));
    readonly Label _position = Text("", Letters.Bold(38, Palette.Ink)), _included = Text("cup.alsoYours", Letters.Bold(36, Palette.Go));
    readonly SceneObject _rings = RingsAround(new Vector2(840, Height / 2), 620, 240, [.. Inks.Dusk.Where((_, ring) => ring % 2 == 0)]);
    readonly SceneObject _currentBracketIndicator, _lock = Disc("lock-key", 72, Palette.Panel, Palette.Quiet);
    readonly RewardBracketPrizeContainerViewModel _prizes = new() { Template = static () => new() };

    public RewardBracketViewModel()
    {
        _bracketTitleText.Wrap = false;
        _currentBracketIndicator = Pieces.Chip(Palette.Flare, 32, 266, 70, _position);
        // The perforation is 14 wide and starts at 330 - 7 = 323, so it is centred on the stub's
        // right edge. It runs 7 past the ticket at top and bottom, so a change of Stub or Height
        // carries it along.
        this.Tall(Height).And(new Mask { Radius = 32 }).Children(
            new Box { Colour = Palette.Panel },
            _rings,
            _stub.Wide(Stub),
            Perforation(Axis.Vertical, 7, 24, Palette.Ground).At(Stub - 7, -7, 14, Height + 14),
            _bracketTitleText.At(32, 40, 284, 60),
            _places.At(32, 104, 284, 48),
            _currentBracketIndicator,
            _included.At(32, 286, 284, 48),
            _lock.At(32, 266, 72, 72),
            _prizes.And(new Row { Spacing = 26 }).At(362, 80, 622, 212));
    }

    protected override void Show(RewardBracketModel model)
    {
        // PlayerPosition is null for a locked step even if the player is listed in it, so a step
        // is never both current and locked.
        var isCurrent = model.PlayerPosition != null;
        _stub.Colour = isCurrent ? Palette.Chalk : Palette.Ink;
        _bracketTitleText.Text = model.Bracket.DisplayName;
        _bracketTitleText.Colour = isCurrent ? Palette.Ink : model.Locked ? Palette.Quiet : Palette.Chalk;
        _places.Colour = isCurrent ? Pieces.QuietOnChalk : Palette.Quiet;
        // One entry gives a single place, and two or more give the first and last: entries at 4 to
        // 9 read as 4 and 9. This relies on entries sorted by position. A step without entries
        // gets no text.
        _places.LocText = model.Bracket.Entries switch
        {
            [var only] => new LocTextData("cup.place", only.Position),
            [var first, .., var last] => new LocTextData("cup.places", first.Position, last.Position),
            _ => "",
        };
        // The position is null unless the step is current, but then the chip that holds this text
        // is hidden just below.
        _position.LocText = new("cup.yourPlace", model.PlayerPosition);
        _rings.Active = _currentBracketIndicator.Active = isCurrent;
        _included.Object.Active = !isCurrent && !model.Locked;
        _lock.Active = model.Locked;
        _prizes.Model = model.RewardBracketPrizeContainerModel;
    }
}

/// <summary>The tickets one below the other.</summary>
public sealed class RewardBracketContainerViewModel
    : BaseContainerViewModel<RewardBracketViewModel, RewardBracketContainerModel, RewardBracketModel>;
