/*
 * Takes numbered pictures of the messages in a match while a test plays it. Sounds announce a
 * ribbon or the end of a duel; the handler notes which view to keep and when it can be read, and
 * the caller polls `IsLooking` between its moves until that picture is due. `TryInVain` provokes
 * refusals by dragging cards and the ball where they can't go. Both ways end in `Keep`, which
 * saves only wording that hasn't been seen before.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Match.Duel;
using Fieldmark.Game.Match.Hand;
using Fieldmark.Game.Match.Hud;
using Fieldmark.Game.Match.Prompts;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;

namespace Fieldmark.Game.Tests.Match.Tutorial;

/// <summary>Keeps a picture of everything that the game tells a newcomer: texts, ribbons, and answers to what the rules refuse.</summary>
sealed class Album
{
    static readonly SKPoint BesideTheSlots = new(60, 500);

    readonly TestGame _game;
    readonly string _name;
    readonly HashSet<string> _seen = [];
    /// <summary>
    /// The picture that is still due, or null. A newer ribbon or duel end replaces it; other sounds
    /// leave it alone.
    /// </summary>
    Action? _keep;
    double _isReadable;
    int _pictures, _lastTurn = -1;

    public Album(TestGame game, string name)
    {
        (_game, _name) = (game, name);
        game.Runtime.Sounds.Posted += (sound, _) =>
        {
            _keep = sound.Name switch
            {
                "UI_BANNERWHOOSH_IN" => Keep<AnimatedBanner>,
                _ when sound.Name.StartsWith("UI_ATTACKFINAL") => Keep<AttackScreenViewModel>,
                _ => _keep,
            };
            // Leaves the view 0.4 seconds to come in: a sound at 12.0 gives a picture at 12.4 at
            // the earliest.
            if (sound.Name == "UI_BANNERWHOOSH_IN" || sound.Name.StartsWith("UI_ATTACKFINAL"))
                _isReadable = game.Runtime.Time.Now + 0.4;
        };
    }

    public void Take()
    {
        // Waits for pictures that are still missing in live views, so that no gaps are saved.
        _game.StepUntil(() => !_game.Runtime.Scenes.FindAll<ILivePicture>().Any(picture => picture is { IsLive: true, IsMissing: true }));
        _game.Step(0.3);
        Save();
    }

    /// <summary>Looks at a ribbon, or at how a duel has ended, until it can be read. A touch would send it away.</summary>
    public bool IsLooking()
    {
        if (_keep == null)
            return false;
        if (_game.Runtime.Time.Now < _isReadable)
            return true;
        // The call that finds the time has come saves the picture and already answers false, so
        // play can go on.
        _keep();
        _keep = null;
        return false;
    }

    /// <summary>Once a turn, everything that can't be done is tried, and each new answer is kept.</summary>
    public void TryInVain(Seat seat)
    {
        if (!seat.IsAsked || !seat.Player.IsWatching || seat.Newest!.Ftue.Stage != null || seat.Newest.TurnNumber == _lastTurn)
            return;
        // Noted before the attempts, so that the same turn isn't tried again.
        _lastTurn = seat.Newest.TurnNumber;
        var (screen, pointer) = (seat.Player.Screen!, new Pointer(_game.Runtime));
        var slot = Middle(screen.Pitch.Grid.GetSlot(player: true, new Client.MatchState.Document.Position(1, 0))!.GetCardTransform());
        var unplayable = screen.PlayerHand.Object.FindAll<HandCardViewModel>().Where(card => card.Model is { IsPlayable: false });
        // Copied to a list, because each attempt steps the game and may change the scene that is
        // being searched.
        foreach (var card in unplayable.ToList())
            Try(card, slot);
        var ball = screen.Pitch.Ball.Model!;
        foreach (var card in screen.Pitch.Cards.GetCards().Where(card => card.Model is { IsPlayerCard: true }).ToList())
        {
            if (card.Model is { CanMove: false })
                Try(card, BesideTheSlots);
            // A pass should be refused to a card more than one column away, such as from X 1 to X
            // 3, or to an exhausted one. The card at the ball's own place is left out.
            var isFar = Math.Abs(card.Model!.Position.Position.X - ball.Position.X) > 1;
            if (ball.CanPass && (isFar || card.Model.CardModel.Exhaustion > 0) && card.Model.Position.Position != ball.Position)
                Try(screen.Pitch.Ball, Middle(card));
        }

        void Try(SceneObject thing, SKPoint target)
        {
            // What the pointer can't reach is passed over.
            if (pointer.Reach(thing) is not { } place)
                return;
            _game.Drag(new SKPoint(place.X, place.Y), target);
            _game.Step(0.3);
            Keep<RemarkViewModel>();
        }
    }

    /// <summary>Saves a picture if such a view says something new.</summary>
    void Keep<T>() where T : Component
    {
        // The visible labels, joined by line breaks, are the key by which a message counts as new;
        // a view without visible text saves nothing.
        var words = _game.Runtime.Scenes.FindAll<T>().SelectMany(view => view.Object.FindAll<Label>())
            .Where(label => label.IsSeen()).Select(label => label.Text).ToList();
        if (words.Count > 0 && _seen.Add(string.Join('\n', words)))
            Save();
    }

    static SKPoint Middle(SceneObject thing) => new(thing.StageRect.MidX, thing.StageRect.MidY);

    void Save() => _game.SavePicture($"{_name}-{++_pictures:000}");
}
