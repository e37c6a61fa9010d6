/*
 * Drives a TextField in a TestGame by clicks, typing and keys, and looks at its text, its events
 * and where it has moved its label. Tests call Step after typing so that the field meets the
 * input, while Tap and Drag step by themselves.
 */
using Fieldmark.Engine.Drawing;
using Fieldmark.Engine.Text;
using Fieldmark.Engine.Widgets;
using Xunit;

namespace Fieldmark.Engine.Tests;

public sealed class TextFieldTests : IDisposable
{
    const float Room = 200;

    readonly TextField _field;
    readonly TestGame _game;

    public TextFieldTests()
    {
        // Very wide, unwrapped and never shrunk, the label keeps its text on one line, so the
        // field has to move it to show a long text in 200 of room.
        var text = new Label { Style = new TextStyle { Size = 40 }, Wrap = false, SmallestScale = 1 }.Sized(20_000, 60);
        _field = new TextField { Label = text, Caret = new Box().Sized(4, 40), Selection = new Box().Sized(0, 40) };
        _field.At(100, 100, Room, 60).Children(text);
        _game = new TestGame(new SceneObject("root", _field));
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_click_on_a_number_chooses_it_and_the_new_one_is_seen_whole()
    {
        _field.ContentType = ContentType.Integer;
        _field.Text = "120";
        _game.Drag((110, 130), (114, 132));
        _game.Runtime.Input.Text("205");
        _game.Step();
        Assert.Equal("205", _field.Text);
        Assert.Equal(0, _field.Label.Object.Corner.X);

        // The second click sets the caret, as anywhere.
        _game.Tap(101, 130);
        _game.Runtime.Input.Text("1");
        _game.Step();
        Assert.Equal("1205", _field.Text);
    }

    [Fact]
    public void What_was_typed_last_is_told_before_a_click_that_comes_and_goes_within_a_frame()
    {
        List<string> heard = [];
        var button = new Button();
        button.Clicked += () => heard.Add("clicked");
        _field.Ended += heard.Add;
        _field.Object.Parent!.Add(button.Blocking().At(400, 100, 100, 60));
        _game.Tap(110, 130);
        _game.Runtime.Input.Text("new");
        // Press and release come in one frame, yet Ended must be heard before Clicked.
        _game.Tap(450, 130);
        Assert.Equal(["new", "clicked"], heard);
    }

    [Fact]
    public void Typing_never_tears_an_emoji_that_was_put_where_the_caret_stands()
    {
        _field.Text = "ab";
        _game.Tap(290, 130);
        // The caret stood at 2, after the b. In the new text 2 lies between the two chars of the
        // emoji, so the c has to go in behind them.
        _field.Text = "a😀";
        _game.Runtime.Input.Text("c");
        _game.Step();
        Assert.Equal("a😀c", _field.Text);
    }

    [Fact]
    public void The_caret_stays_in_view_and_no_room_stays_empty_while_letters_are_hidden()
    {
        _game.Tap(110, 130);
        _game.Runtime.Input.Text("a long text that has no room in its field");
        _game.Step();
        Check(isAtEnd: true);
        // Of 41 characters 15 are deleted, which leaves 26, and 20 steps to the left bring the
        // caret to 6, far from the end.
        foreach (var key in Enumerable.Repeat("Backspace", 15).Concat(Enumerable.Repeat("Left", 20)).Append("End"))
        {
            _game.Runtime.Input.Key(key, down: true);
            _game.Runtime.Input.Key(key, down: false);
            _game.Step();
            Check(isAtEnd: key != "Left");
        }

        void Check(bool isAtEnd)
        {
            var text = _field.Label.Object;
            // Where the text ends, measured from the field's left edge: one 500 wide has to be
            // moved to between -310 and -300 to end in the last 10 of the room.
            var end = text.Corner.X + _field.Label.Layout.CaretAt(_field.Text.Length).X;
            Assert.InRange(_field.Caret!.Corner.X, -3, Room);
            // As much of the text is seen as there is room for.
            Assert.InRange(end, Room - 10, isAtEnd ? Room : float.MaxValue);
        }
    }
}
