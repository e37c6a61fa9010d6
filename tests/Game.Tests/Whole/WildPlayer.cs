using Fieldmark.Client.Navigation;
using Fieldmark.Engine;
using Fieldmark.Engine.Pointers;
using Fieldmark.Engine.Widgets;
using Fieldmark.Game.Tests.Match.Flow;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Whole;

/// <summary>Presses, drags, types and scrolls anywhere in the game, without a plan. He likes best what he has pressed least.</summary>
sealed class WildPlayer
{
    /// <summary>So many inputs have to be enough to get home from anywhere, matches aside.</summary>
    const int Patience = 400;

    static readonly string[] Words = ["a", "ar", "12", "0", "999999999999", "-5", "<b>x", "Ünal 名", " ", "WELCOME"];
    static readonly string[] Keys = ["Backspace", "Return", "Left", "Delete"];

    readonly TestGame _game;
    readonly Random _dice;
    readonly Pointer _pointer;
    readonly PointerPlayer _footballer;
    readonly ClickedWay _way;
    readonly Dictionary<string, int> _pressed = [];
    int _moves;

    public WildPlayer(TestGame game, int seed)
    {
        (_game, _dice) = (game, new Random(seed));
        _pointer = new Pointer(game.Runtime);
        game.Runtime.Input.Module = _way = new ClickedWay(game.Get<INavigationService>());
        _footballer = new PointerPlayer(game.Runtime, _dice);
        _footballer.Moved += _ => _moves++;
    }

    public int Inputs { get; private set; }

    /// <summary>He waits for an opponent only while one can come.</summary>
    public bool IsOnline { get; set; } = true;

    /// <summary>The scenes that he has been in.</summary>
    public SortedSet<string> Visited { get; } = [];

    /// <summary>One input, and mostly no more than a moment before the next.</summary>
    public void Act()
    {
        Inputs++;
        Visited.Add(_game.Runtime.Scenes.Active?.Name ?? "");
        switch (_dice.Next(100))
        {
            case < 50 when IsSearching && IsOnline: _game.StepUntil(() => !IsSearching, "An opponent"); break;
            case < 60 when _game.Runtime.Input.TextFocus != null: Write(); break;
            case < 30 when _footballer.Screen != null: PlayFor(frames: 90); break;
            case < 45: _game.Tap(SomethingToPress()); break;
            case < 68: DoubleClick(SomethingToPress()); break;
            case < 74: DoubleClick(Anywhere()); break;
            case < 82: _game.Drag(
                SomethingToPress(), _dice.Next(2) == 0 ? Anywhere() : SomethingToPress(), _dice.Next(15) * TestGame.Frame); break;
            case < 85: Hold(); break;
            case < 93: _game.Scroll(Anywhere(), _dice.Next(-6, 9)); break;
            default: _game.Key("Escape"); break;
        }
        _game.Step(_dice.Next(8) switch { 0 => 0, 1 => 0.05, 2 => 1, _ => 0.3 });
    }

    /// <summary>
    /// As somebody would who has come to his senses: by the back key, else by whatever can be pressed; a match is played out.
    /// </summary>
    public void GoHome()
    {
        for (var tries = 0; !IsFreeAtHome; tries++)
        {
            Assert.True(tries < Patience, $"No way home from {_game.Runtime.Scenes.Active?.Name}: {string.Join(" | ", _game.Texts)}");
            PlayWhileItGoesOn();
            var scene = _game.Runtime.Scenes.Active;
            _game.Key("Escape");
            _game.Step(0.5);
            if (scene != _game.Runtime.Scenes.Active || IsFreeAtHome)
                continue;
            _game.StepUntil(() => Reachable().Any(), "Anything to press");
            // A lesson may be waiting for a panel to be read, or for a card to be held.
            if (IsMatchInFront && _dice.Next(2) == 0)
                Hold();
            else
                _game.Tap(SomethingToPress());
            _game.Step(0.5);
        }
    }

    bool IsSearching => _game.Runtime.Scenes.Active?.Name == "Matchmaking";

    bool IsMatchInFront => _game.Runtime.Input.FindAt(new(Stage.Width / 2, Stage.Height / 2))?.Scene?.Name == "Match";

    bool IsFreeAtHome => _game.IsHome && _game.First(_game.Get<PopupGate>().IsFree)
        && _game.Runtime.Input.FindAt(new(675, 1830))?.Get<Game.Frontend.FrontendTabViewModel>() != null;

    void PlayWhileItGoesOn()
    {
        for (var minutes = 0; minutes < 60 && _footballer is { Screen.IsLive: true, EndButton: null } && IsMatchInFront; minutes++)
        {
            var before = _moves;
            PlayFor(frames: 3600);
            if (_moves == before)
                return;
        }
    }

    void PlayFor(int frames)
    {
        for (var frame = 0; frame < frames && _footballer is { Screen: not null, EndButton: null }; frame++)
        {
            _footballer.Act();
            _game.Step();
        }
        _footballer.Interrupt();
    }

    /// <summary>The second click may repeat the first, but never leads on from the screen that it has asked for.</summary>
    void DoubleClick(SKPoint place)
    {
        var from = _game.Runtime.Scenes.Active?.Name;
        var first = Click();
        _game.Step(0.05 + 0.3 * _dice.NextDouble());
        var second = Click();
        Assert.True(first == null || second == null, $"A double click at {place} leads from {from} to {first}, and on to {second}.");

        Uri? Click()
        {
            _way.Taken = null;
            _game.Tap(place);
            return _way.Taken;
        }
    }

    void Write()
    {
        if (_dice.Next(3) == 0)
            _game.Key(Keys[_dice.Next(Keys.Length)]);
        else
            _game.Type(Words[_dice.Next(Words.Length)]);
    }

    void Hold()
    {
        _game.Press(SomethingToPress());
        _game.Step(0.6);
        _game.Release();
    }

    SKPoint Anywhere() => new(_dice.Next((int)Stage.Width), _dice.Next((int)Stage.Height));

    SKPoint SomethingToPress()
    {
        var things = Reachable().ToList();
        if (things.Count == 0)
            return Anywhere();
        var (kind, place) = things.MinBy(thing => (1 + _pressed.GetValueOrDefault(thing.Kind)) * _dice.NextDouble());
        _pressed[kind] = _pressed.GetValueOrDefault(kind) + 1;
        return place;
    }

    IEnumerable<(string Kind, SKPoint Place)> Reachable() =>
        from part in _game.Runtime.Scenes.FindAll<Component>()
        where part is { IsLive: true } and (IPointerClick or IDrag or Widget)
        let place = _pointer.Reach(part.Object)
        where place != null
        select ($"{part.Object.Path} {part.Object.FindAll<Label>().FirstOrDefault()?.LocText?.LocString?.Key}", (SKPoint)place.Value);

    /// <summary>Tells the screens that a click asks for from those that come by themselves.</summary>
    sealed class ClickedWay : PointerModule
    {
        bool _isClicking;

        public ClickedWay(INavigationService navigation) =>
            navigation.OnLocationChanged += (address, _) => Taken = _isClicking ? address : Taken;

        public Uri? Taken { get; set; }

        protected override void Release(PointerData pointer)
        {
            _isClicking = true;
            base.Release(pointer);
            _isClicking = false;
        }
    }
}
