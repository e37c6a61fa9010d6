/*
 * Tests the face of a card, its numbers and skills, the tiles and deck rows that show it in lists,
 * and the area that spins it under a finger. Each test gets a fresh runtime with one page, adds
 * its objects there and steps time by hand, so nothing moves between steps. Tests then swap
 * models, press buttons or feed in pointer input, and read labels, colours, angles or captured
 * pixels back. Whatever is logged on the way fails the test when it is disposed.
 */
using System.Reactive.Subjects;
using Fieldmark.Art;
using Fieldmark.Client.Kit.Audio;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Client.Ui.Collection;
using Fieldmark.Engine;
using Fieldmark.Engine.Widgets;
using SkiaSharp;
using Xunit;

namespace Fieldmark.Game.Tests.Ui;

/// <summary>Cards with everything on them, and the tiles that they lie on in lists.</summary>
public sealed class CardTests : IDisposable
{
    /// <summary>
    /// Tests copy this card with changed fields, and several expect its very texts and numbers, so
    /// a new value here has to be followed there.
    /// </summary>
    static readonly CardData Example = new()
    {
        Id = "CARD_01_00001", Number = "001", Tier = CardTier.Tier5, Season = 2, FirstName = "Ama", SecondName = "Quillard",
        Position = PlayerPosition.Midfielder,
        Cost = new(5, 5), Attack = new(7, 7), Defence = new(5, 5), Skill = new(4, 4), SkillTypes = [SkillType.Speed, SkillType.Control],
        Abilities = [new("a", "<style=AbilityHeading>Playmaker</style>", "When placed, you may discard a card, then draw one.")],
    };

    readonly RecordingLogger _log = new();
    readonly Runtime _runtime;
    readonly SceneObject _page = new("page");

    public CardTests()
    {
        _runtime = SpeakingRuntime.Start(_log);
        _runtime.Scenes.Load("test", _page);
    }

    public void Dispose()
    {
        // Disposed before the check, so that what is logged while the scenes come down counts as
        // well.
        _runtime.Dispose();
        Assert.Empty(_log.All);
    }

    /// <summary>
    /// The face stays on the page, so a test can go on by giving it another Model instead of
    /// building a new one.
    /// </summary>
    FullCardViewModel Face(CardData card)
    {
        var face = new FullCardViewModel { Model = new FullCardModel(card) }.At(0, 0, CardLayout.Width, CardLayout.Height);
        _page.Add(face);
        _runtime.Step(0.1);
        return face;
    }

    /// <summary>
    /// Gives the raw text, markup included, in the order in which FindAll meets the labels. Empty
    /// labels and those that are not active in the scene are left out.
    /// </summary>
    static string[] Texts(ISceneItem item) =>
        [.. item.Object.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Text != "").Select(label => label.Text)];

    [Fact]
    public void A_card_shows_its_numbers_and_names_and_a_poster_only_its_picture()
    {
        var face = Face(Example);
        string[] expected = ["5", "7", "5", "4", "MF", "Ama", "QUILLARD", "001"];
        // The ability stands with its markup in one label, so leaving out texts with '<' removes
        // heading and rule together. What remains is cost 5, attack 7, defence 5, skill 4,
        // position, names and number, in that order.
        Assert.Equal(expected, Texts(face).Where(text => !text.Contains('<')));
        var cost = face.CostRectTransform;
        face.Model = new FullCardModel(Example with { Tier = CardTier.Collector });
        Assert.Empty(Texts(face));
        Assert.Null(face.AttackRectTransform);
        // Asks for a highlight while the poster has no numbers at all; it only has to get through
        // without an exception.
        face.HighlightEnergy(true);
        face.Model = new FullCardModel(Example with { Season = 3, SecondName = "", Tier = CardTier.FieldmarkPerformers });
        Assert.DoesNotContain("QUILLARD", Texts(face));
        Assert.Contains("Ama", Texts(face));
        // Another season has another layout. A card of one that was shown before costs no new views.
        Assert.NotSame(cost, face.CostRectTransform);
        // Back to season 2, though with another id, name and tier: the cost must sit in the very
        // object that was kept from the first card.
        face.Model = new FullCardModel(Example with { Id = "x", SecondName = "Venn", Tier = CardTier.Tier3 });
        Assert.Same(cost, face.CostRectTransform);
    }

    [Fact]
    public void A_card_that_is_to_be_printed_has_no_moving_foil_and_no_boosted_number()
    {
        // The attack is printed as 7 and stands at 9. On screen the 9 is shown; in printing mode
        // it must be gone, and the surname must have lost its Paint.
        var card = Example with { Tier = CardTier.Tier9, Attack = new(7, 9) };
        var face = Face(card);
        Assert.NotNull(Surname().Paint);
        Assert.Contains("9", Texts(face));

        face.Model = new FullCardModel(card, isPrintingMode: true);
        _runtime.Step(0.1);

        Assert.Null(Surname().Paint);
        Assert.DoesNotContain("9", Texts(face));

        // Captures the scene before it reads the label, so Paint is looked at after a drawing
        // pass. Single also demands that exactly one active label bears the surname.
        Label Surname()
        {
            using var picture = _runtime.Capture();
            return face.Object.FindAll<Label>().Single(label => label.Object.IsActiveInScene && label.Text == "QUILLARD");
        }
    }

    /// <summary>Any backend may combine them as it likes.</summary>
    [Fact]
    public void Names_can_be_read_in_every_tier_and_wave()
    {
        var face = Face(Example);
        foreach (var tier in Enum.GetValues<CardTier>().Where(tier => !FullCardViewModel.IsCollectorStyleTier(tier)))
            foreach (var wave in Enum.GetValues<CardWave>())
            {
                face.Model = new FullCardModel(Example with { Tier = tier, Wave = wave });
                var isDark = CardMappings.CardTierToColourMapping.GetDataForId(tier) == Inks.Chalk;
                // The wave's own paper counts where it has one. Otherwise the paper is taken as
                // the opposite of the tier's colour: Ink under Chalk, Chalk under anything else.
                var paper = CardMappings.CardWaveToStyleMapping.GetDataForId(wave).Paper ?? (isDark ? Inks.Ink : Inks.Chalk);
                var names = face.Object.FindAll<Label>()
                    .Where(label => label.Object.IsActiveInScene && label.Text is ("Ama" or "QUILLARD"));
                Assert.All(names, name => Assert.True(Inks.Distance(name.Colour, paper) > 0.4f, $"{name.Text}, {tier}, {wave}"));
            }
    }

    /// <summary>Every name in every script stands clear of its neighbours and inside the card.</summary>
    [Theory]
    [InlineData("Jo", "Wu", "")]
    [InlineData("Åse", "Öğüt", "")]
    [InlineData(
        "Maximiliana-Theodora", "van der Schottenburgh-Hinterstoisserberger",
        "Wird er aufgestellt, darfst du eine Karte abwerfen und danach eine Karte vom Stapel ziehen.")]
    [InlineData("Ελένη", "Παπαδόπουλος", "Όταν τοποθετείται, μπορείς να πετάξεις μία κάρτα και μετά να τραβήξεις μία.")]
    [InlineData("翔太", "長谷川", "配置した時、カードを1枚捨ててもよい。そうしたら、カードを1枚引く。")]
    public void Texts_on_a_card_never_touch(string firstName, string surname, string rule)
    {
        CheckTexts(1, firstName, surname, rule);
        CheckTexts(2, firstName, surname, rule);
    }

    /// <summary>
    /// Compares the pixels that are really drawn, not the boxes of the labels. The caller runs it
    /// for two seasons because the layout depends on the season, and an empty rule makes a card
    /// without abilities.
    /// </summary>
    void CheckTexts(int season, string firstName, string surname, string rule)
    {
        var face = Face(Example with
        {
            Season = season,
            FirstName = firstName,
            SecondName = surname,
            Abilities = rule == "" ? [] : [new("a", "<style=AbilityHeading>Playmaker</style>", rule)],
        });
        var labels = face.Object.FindAll<Label>().Where(label => label.Object.IsActiveInScene && label.Text != "").ToArray();
        Assert.DoesNotContain(labels, label => label.Layout.IsCut);
        var inks = labels.Select(label => (label.Text, Ink: InkOf(label))).ToArray();
        foreach (var (text, ink) in inks)
        {
            Assert.True(ink is { Left: >= 20, Top: >= 20, Right: <= 610, Bottom: <= 862 }, $"{text} reaches out of the card: {ink}");
            // Labels are told apart by their text, so a label is not compared with itself, nor are
            // two that read the same, like cost 5 and defence 5. Inks that only share an edge have
            // an intersection of zero width or height and pass.
            foreach (var (other, otherInk) in inks)
                Assert.False(text != other && SKRect.Intersect(ink, otherInk) is { Width: > 0, Height: > 0 }, $"{text} touches {other}");
        }
    }

    /// <summary>The smallest rectangle that holds everything that was drawn.</summary>
    static SKRect InkOf(Label label)
    {
        // Letters may reach out of their label's box; the margin leaves room for that on each side
        // and is taken off again at the end.
        const int margin = 60;
        using var bitmap = new SKBitmap((int)label.Object.Width + 2 * margin, (int)label.Object.Height + 2 * margin);
        using (var canvas = new SKCanvas(bitmap))
            label.Layout.Draw(canvas, margin + label.TextCorner.X, margin + label.TextCorner.Y, SKColors.Black);
        // Left and top start at the largest integer, right and bottom at zero, so the first inked
        // pixel sets all four. A single pixel at (70, 65) gives 70, 65, 71, 66, as right and
        // bottom lie one past the ink.
        var (left, top, right, bottom) = (int.MaxValue, int.MaxValue, 0, 0);
        // Pixels with an alpha of 100 or less do not count, so the faint rims of smoothed letters
        // do not widen the rectangle.
        for (var y = 0; y < bitmap.Height; y++)
            for (var x = 0; x < bitmap.Width; x++)
                if (bitmap.GetPixel(x, y).Alpha > 100)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        var corner = label.Object.StageRect.Location;
        // Turns places in the bitmap into places on the stage: with the label's corner at 100, ink
        // at 70 in the bitmap lies at 100 + 70 - 60 = 110. This holds for a label that is neither
        // scaled nor turned.
        return new SKRect(corner.X + left - margin, corner.Y + top - margin, corner.X + right - margin, corner.Y + bottom - margin);
    }

    /// <summary>
    /// The present value is compared with the printed one, and FlipBoost turns the outcome round: 7
    /// against a printed 5 is boosted and 3 against 5 nerfed, but 3 is boosted where less is
    /// better.
    /// </summary>
    [Theory]
    [InlineData(5, 5, false, 0)]
    [InlineData(7, 5, false, 1)]
    [InlineData(3, 5, false, -1)]
    [InlineData(3, 5, true, 1)]
    public void Numbers_say_by_their_colour_how_they_have_changed(int value, int printed, bool lessIsBetter, int expected)
    {
        var text = new Label();
        _page.Add(text);
        var colours = new BoostTextColourSet(SKColors.White, SKColors.Green, SKColors.Red);
        var stat =
            text.With(new CardStatViewModel { StatText = text, FlipBoost = lessIsBetter, Colours = colours, FormattingString = "+{0}" });
        // CardStat takes the printed number first and the present one second, the reverse of this
        // method's parameters.
        stat.Model = new CardStatModel(new CardStat(printed, value));
        Assert.Equal(
            ($"+{value}", expected switch { 0 => colours.Normal, 1 => colours.Boosted, _ => colours.Nerfed }), (text.Text, text.Colour));
    }

    [Fact]
    public void A_number_jumps_when_it_changes_and_grows_by_what_is_announced()
    {
        var text = new Label();
        _page.Add(text);
        var stat = text.With(
            new CardStatViewModel { StatText = text, ApplyStatChangedAnimation = true, IncrementViewModel = new StatIncrementViewModel() });
        _page.Add(stat.IncrementViewModel!);
        // The first value and the repeated 5 appear at rest; only the change to 6 makes the text
        // grow. The check comes 0.1 s into the jump, and 0.5 s more let it end before the next
        // value.
        foreach (var (value, jumps) in new[] { (5, false), (5, false), (6, true) })
        {
            stat.Model = new CardStatModel(value);
            _runtime.Step(0.1);
            Assert.Equal(jumps, text.Object.Scale.X > 1);
            _runtime.Step(0.5);
        }
        var done = stat.HighlightIncrementTotal(2);
        // The announcement stands beside the old number at first. After 0.1 s the task must still
        // be running; after 0.4 s the sum 6 + 2 = 8 must be there.
        Assert.Equal(["6", "+2"], Texts(_page));
        _runtime.Step(0.1);
        Assert.False(done.IsCompleted);
        _runtime.Step(0.15);
        _runtime.Step(0.15);
        Assert.Equal("8", text.Text);
    }

    [Fact]
    public void Foil_moves_when_the_card_tilts_and_nothing_else_does()
    {
        var face = Face(Example);
        using var surface = Runtime.CreateSurface(new SKSizeI(630, 880));
        CardPicture.Draw(
            surface.Canvas, new CardFacts("x", "Ama", "Quillard", "", Fieldmark.Art.FieldPosition.Midfielder, 5, HasAbility: true));
        face.Art.Picture = surface.Snapshot();
        _runtime.Step(0.1);
        var flat = See();
        // About its upright axis by so little that the outline stays where it is.
        face.Object.Rotation = System.Numerics.Quaternion.CreateFromAxisAngle(System.Numerics.Vector3.UnitY, 0.03f);
        // The cosine of 0.03 is about 0.9995, so half of a width of 630 shortens by only some 0.14
        // pixels.
        var tilted = See();
        // Counts the pixels of the area whose green differs by more than 12 between the two
        // captures, so slight differences in smoothing are passed over.
        int Changed(SKRectI area) => Enumerable.Range(area.Top, area.Height).Sum(y => Enumerable.Range(area.Left, area.Width)
            .Count(x => Math.Abs(flat.GetPixel(x, y).Green - tilted.GetPixel(x, y).Green) > 12));
        // This area has 100 x 40 = 4000 pixels, so the lower bound carries the check: at least 100
        // of them, 2.5 %, must change. In the strip after it not one may.
        Assert.InRange(Changed(SKRectI.Create(24, 740, 100, 40)), 100, 4000);
        Assert.Equal(0, Changed(SKRectI.Create(160, 850, 300, 6)));

        SKBitmap See()
        {
            using var picture = _runtime.Capture();
            return SKBitmap.FromImage(picture);
        }
    }

    [Theory]
    // Mode, copies, allowed: what can be read, and whether the card is veiled.
    [InlineData(CardCollectionCardMode.View, 0, true, "", true)]
    [InlineData(CardCollectionCardMode.View, 1, true, "", false)]
    [InlineData(CardCollectionCardMode.View, 2, true, "×2", false)]
    [InlineData(CardCollectionCardMode.Printing, 1, true, "€3", false)]
    [InlineData(CardCollectionCardMode.Decks, 3, true, "×3", false)]
    [InlineData(CardCollectionCardMode.Decks, 3, false, "×3", false)]
    [InlineData(CardCollectionCardMode.Transfers, 1, true, "×1 Set aside", false)]
    [InlineData(CardCollectionCardMode.Transfers, 1, false, "×1", true)]
    public void A_tile_says_how_many_copies_there_are_and_offers_what_the_page_is_for(
        CardCollectionCardMode mode, int copies, bool allowed, string expected, bool veiled)
    {
        var pressed = new List<string>();
        var tile = new CardCollectionCardViewModel();
        _page.Add(tile.At(0, 0, 324, CardCollectionCardViewModel.HeightOf(324)));
        // Starts without a card, so the tile is bound to its model before the card arrives and has
        // to follow the stream.
        using var card = new BehaviorSubject<CardData?>(null);
        tile.Model = new CardCollectionCardModel(card, mode, copies, false)
        {
            PrintPrice = "€3", CanAdd = allowed, CanTransfer = allowed, OnCardPressed = () => pressed.Add("card"),
            OnAddPressed = () => pressed.Add("action"),
            OnPrintPressed = () => pressed.Add("action"), OnTransferPressed = () => pressed.Add("action"),
        };
        // A collector card writes nothing on its face, so the texts found below are the tile's
        // own, such as the count and the price.
        card.OnNext(Example with { Tier = CardTier.Collector });
        _runtime.Step(0.1);
        Assert.Equal(expected, string.Join(" ", Texts(tile)));
        Assert.Equal(veiled, tile.Object.FindAll<FullCardViewModel>().Single().IsVeiled);
        // The tile scales the card evenly, so both axes use the factor 324 / CardLayout.Width;
        // dividing Y by the height would miss the crest.
        var crest = new SKPoint(CardLayout.Crest.X * 324 / CardLayout.Width, CardLayout.Crest.Y * 324 / CardLayout.Width);
        // The parent of the copy count is the area that it takes up on the card, and that must
        // leave the crest free.
        Assert.DoesNotContain(tile.Object.FindAll<Label>(), label =>
            label.IsLive && label.Text.StartsWith('×') && label.Object.Parent!.StageRect.Contains(crest));
        foreach (var button in tile.Object.FindAll<Button>())
            button.Click();
        // The buttons are clicked in the order in which they are found, the card before the action
        // of the page. View has no action, and one that is not allowed must not report its click.
        Assert.Equal(mode == CardCollectionCardMode.View || !allowed ? ["card"] : new[] { "card", "action" }, pressed);
        // Taking the model away has to end the subscription to the card, or the tile would go on
        // listening to a card that it no longer shows.
        tile.Model = null;
        Assert.False(card.HasObservers);
    }

    [Fact]
    public void A_card_that_leads_nowhere_does_not_pretend_to()
    {
        // The model has no callback for a press, so not one button of the tile may be usable.
        var tile = new CardCollectionCardViewModel { Model = new(Example, CardCollectionCardMode.View, copyCount: 0) };
        _page.Add(tile.At(0, 0, 324, CardCollectionCardViewModel.HeightOf(324)));
        _runtime.Step(0.1);
        Assert.DoesNotContain(tile.Object.FindAll<Button>(), button => button.CanBeUsed);
    }

    [Fact]
    public void A_deck_shows_its_goalkeeper_first_or_a_place_for_one()
    {
        var slot = new SceneObject("slot");
        var row = new SceneObject("row");
        // The row is both the parent of the tiles and the object that carries the view model.
        var deck = row.With(new CardCollectionCardContainerViewModel
        {
            Container = row, EmptyGoalkeeperSlot = slot, Template = static () => new CardCollectionCardViewModel(),
        });
        _page.Add(row);
        CardCollectionCardModel[] cards = [.. Enumerable.Range(0, 3)
            .Select(i => new CardCollectionCardModel(Example with { SecondName = $"n{i}" }, CardCollectionCardMode.View, 1))];
        deck.Model = new CardCollectionCardContainerModel(cards, true) { GoalkeeperIndex = 2 };
        Assert.False(slot.Active);
        // GoalkeeperIndex counts in the given list: index 2 brings n2 to the front and leaves n0
        // and n1 in their order.
        Assert.Equal([cards[2], cards[0], cards[1]], Shown());
        deck.Model = new CardCollectionCardContainerModel(cards, true) { GoalkeeperIndex = 1 };
        Assert.Equal([cards[1], cards[0], cards[2]], Shown());
        deck.Model = new CardCollectionCardContainerModel(cards[..2]);
        // This model names no goalkeeper, so the slot turns active and has to stand at index 0,
        // before the tiles.
        Assert.Equal((true, 0), (slot.Active, slot.Index));
        Assert.Equal(cards[..2], Shown());
        // Ten cards in rows of four: the last row is shorter and is not filled up.
        Assert.Equal(
            [4, 4, 2], new CardCollectionCardRowContainerModel(Enumerable.Repeat(cards[0], 10), 4).Models.Select(r => r.Models!.Count));

        // Looks at active children only, in the order of the row, since a tile may stay there
        // switched off when the deck shrinks from three to two.
        IEnumerable<CardCollectionCardModel?> Shown() =>
            row.Children.Where(child => child.Active && child != slot).Select(child => child.Get<CardCollectionCardViewModel>()!.Model);
    }

    [Theory]
    // How fast the finger went, how long it rested before it let go, and on which side the card then rests.
    [InlineData(300, 0, 0)]
    [InlineData(-1150, 0, 180)]
    [InlineData(-1150, 0.1, 0)]
    public void A_card_spins_as_far_on_every_screen_and_is_silent_while_it_is_held(float speed, double held, float expected)
    {
        // A mouse tells of itself less often than a fast screen draws.
        foreach (var framesPerMove in (int[])[1, 2, 4])
        {
            var card = new SceneObject("card");
            var area = new DragRotationArea { RotatingObject = card };
            _page.Add(area.At(0, 0, 1080, 1920).Children(card.At(300, 300, 400, 560)));
            var x = 500f;
            Step(1);
            _runtime.Input.Press(0, new SKPoint(x, 900));
            Step(1);
            // Six moves follow each other 1/60 s apart. At a speed of 300 each goes 5 to the
            // right, 30 in all; at -1150 each goes about 19 to the left, 115 in all.
            for (var move = 0; move < 6; move++)
            {
                _runtime.Input.Move(0, new SKPoint(x += speed / 60, 900));
                Step(framesPerMove);
            }
            Assert.True(_runtime.Sounds.Values[AudioIds.GAME_PARAMETERS.CARDSPIN] > 0);
            // The rest lasts equally long at each frame rate: 0.1 s is the time of 6 moves, which
            // makes 24 steps at four frames a move.
            Step((int)(held * 60) * framesPerMove);
            // A finger that lies still must bring the parameter to zero before it lets go; without
            // a rest, the release has to do it.
            if (held > 0)
                Assert.Equal(0, _runtime.Sounds.Values[AudioIds.GAME_PARAMETERS.CARDSPIN]);
            _runtime.Input.Release(0, new SKPoint(x, 900));
            Step(1);
            Assert.Equal(0, _runtime.Sounds.Values[AudioIds.GAME_PARAMETERS.CARDSPIN]);
            Wait(8);
            // The remainder keeps its sign in C#, so the throw to the left has to end at +180;
            // -180 would fail.
            Assert.Equal(expected, area.Angle % 360, 1);

            // Divides 1/60 s by the frames per move, so a move lasts as long with 1, 2 or 4 frames
            // and must bring the card to the same side.
            void Step(int frames)
            {
                for (var i = 0; i < frames; i++)
                    _runtime.Step(1.0 / 60 / framesPerMove);
            }
        }
    }

    [Fact]
    public void A_card_turns_round_by_itself_until_it_is_touched()
    {
        var card = new SceneObject("card");
        var area = new DragRotationArea { RotatingObject = card, ReadingTime = 3 };
        _page.Add(area.At(0, 0, 1080, 1920).Children(card.At(300, 300, 400, 560)));
        // The card still lies at 0 after 4.9 s although ReadingTime is 3, has turned by 5.9 s and
        // is on its way back at 8.1 s.
        Wait(4.9);
        Assert.Equal(0, area.Angle);
        Wait(1);
        Assert.Equal(180, area.Angle, 1);
        // Nothing is to be read on its back. A click catches it on its way.
        Wait(2.2);
        Assert.InRange(area.Angle, 1, 179);
        _runtime.Input.Press(0, new SKPoint(500, 900));
        Wait(0.1);
        _runtime.Input.Release(0, new SKPoint(500, 900));
        Wait(1);
        // The card may settle on either face, so only the remainder by 180 has to be zero. In the
        // nine seconds that follow, an untouched card would have turned again.
        var rest = area.Angle;
        Assert.Equal(0, rest % 180, 1);
        Wait(9);
        Assert.Equal(rest, area.Angle);
    }

    void Wait(double seconds)
    {
        // A started frame counts as a whole one: 0.01 s is 0.6 frames and makes one step. Many
        // short steps let timers and turns follow one another, which a single long step would not
        // show.
        for (var i = 0; i < seconds * 60; i++)
            _runtime.Step(1 / 60.0);
    }

    [Fact]
    public void Skills_in_play_stand_side_by_side_and_appear_with_their_first_match()
    {
        var row = new SceneObject("row");
        var icons =
            row.With(new AttackSkillIconContainerViewModel { Template = static () => new AttackSkillIconViewModel() });
        _page.Add(row);
        icons.Model = new AttackSkillIconContainerModel([SkillType.Control, SkillType.Strength]);
        // The icons have an order of their own: Strength stands before Control although the model
        // lists it after.
        Assert.Equal(
            [SkillType.Strength, SkillType.Control],
            row.Children.Where(icon => icon.Active).Select(icon => icon.Get<AttackSkillIconViewModel>()!.Model!.Type));
        var control = icons.ActiveViewModels.Single(icon => icon.Model!.Type == SkillType.Control);
        foreach (var expected in new[] { "appear", "match" })
        {
            // Speed is asked for but is not in play; that must neither throw nor keep the task
            // from ending. The clip has to start within the call, before the next step.
            var done = icons.PlayHighlightAnim([SkillType.Control, SkillType.Speed], true);
            Assert.Equal(expected, control.Object.Get<Fieldmark.Engine.Animation.ClipPlayer>()!.Current!.Name);
            // Nine frames, 0.15 s, must be enough for the task to end, whichever clip is played.
            for (var i = 0; i < 9; i++)
                _runtime.Step(1 / 60.0);
            Assert.True(done.IsCompleted);
        }
        // A skill that leaves play begins anew when it comes back.
        icons.Model = new AttackSkillIconContainerModel([]);
        icons.Model = new AttackSkillIconContainerModel([SkillType.Control]);
        // The check reads the clip on the old control icon, so the returning skill has to get that
        // same view back, with no memory of its earlier match.
        _ = icons.PlayHighlightAnim([SkillType.Control], true);
        Assert.Equal("appear", control.Object.Get<Fieldmark.Engine.Animation.ClipPlayer>()!.Current!.Name);
    }
}
