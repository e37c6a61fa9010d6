/*
 * Runs components that show downloaded pictures against a local file server and checks that users
 * of one asset share one picture, that its bytes are given back once nobody holds it, and which
 * files are requested. The constructor fills the server, points a new game at it, loads the saved
 * data, checks for updates and loads a stage as a popup. A test then puts its components on that
 * stage through Place. SetAsset and UnloadResources change what a component holds, while stepping
 * the game lets downloads arrive and unused pictures go.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.PlayerState.Saved;
using Fieldmark.Engine;
using Fieldmark.Engine.Layout;
using Newtonsoft.Json;
using Xunit;

namespace Fieldmark.Game.Tests.LiveAssets;

/// <summary>Many places on the stage show the same few pictures, and change all the time.</summary>
public sealed class SharedPictureTests : IDisposable
{
    /// <summary>
    /// The names run from 0 to 29, and the random test draws from the same range, so it asks only
    /// for cards that the server has.
    /// </summary>
    const int Cards = 30;

    readonly FileServer _server = new();
    readonly TestGame _game;
    readonly SceneObject _stage = new("Cards");

    public SharedPictureTests()
    {
        var picture = File.ReadAllBytes(Path.Join(Content.Folder, "../tests/Game.Tests/LiveAssets/Pictures/etc2-rgb.png"));
        // The same bytes under every name make cards of equal size on the stage cost equally many
        // bytes. The multiplication in the random test rests on that.
        for (var i = 0; i < Cards; i++)
            _server.Add($"cards/{i}.png", picture);
        _server.Add("avatars/1.png", picture);
        _game = new TestGame(configuration: JsonConvert.SerializeObject(new
        {
            @default = "test",
            clusters = new { test = new { host = "127.0.0.1", port = 1, updatesUrl = _server.Url } },
        }));
        _game.First(_game.Get<ILocalGameDataService>().Load());
        // The files are on the server before this check. A test that adds one later has to run the
        // check again, as the one for the card back does.
        _game.First(_game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        _game.Get<SceneLoader>().Load("Cards", _stage, SceneLayer.Popup);
    }

    long Bytes => ((AssetLoaderService)_game.Get<IBaseAssetLoaderService<AssetType>>()).PictureBytes;

    public void Dispose()
    {
        _game.Dispose();
        _server.Dispose();
    }

    [Fact]
    public void One_picture_serves_all_and_goes_with_the_last()
    {
        DownloadedTexture one = Place(new DownloadedTexture()), other = Place(new DownloadedTexture { UpdateAspectRatio = true });
        var sprite = Place(new DownloadedSprite());
        var fitter = other.Object.Attach(new AspectRatioFitter());
        one.SetAsset("1", AssetType.Avatar);
        other.SetAsset("1", AssetType.Avatar);
        sprite.SetAsset("1", AssetType.Avatar);
        // Only the first user is waited for. The other two are looked at without another step, so
        // all three must have got the picture by the same frame.
        _game.StepUntil(() => one.Image.Picture != null, "The picture");
        var (picture, bytes) = (one.Image.Picture!, Bytes);
        Assert.Same(picture, other.Image.Picture);
        Assert.Same(picture, sprite.Image.Sprite!.Picture);
        Assert.Equal((float)picture.Width / picture.Height, fitter.Ratio);

        // Whoever takes it again at once finds it where it was.
        one.Object.Destroy();
        sprite.UnloadResources();
        other.UnloadResources();
        other.SetAsset("1", AssetType.Avatar);
        Assert.Same(picture, other.Image.Picture);
        // This is as long as an unused picture needs to go at the end of this test. Here it has a
        // user again before the step, so the bytes have to stay.
        _game.Step(0.1);
        Assert.Equal(bytes, Bytes);

        other.SetAsset(null, AssetType.Avatar, hideIfEmptyOrNull: true);
        Assert.Null(other.Image.Picture);
        Assert.False(other.Image.Enabled);
        _game.Step(0.1);
        Assert.Equal(0, Bytes);
    }

    [Fact]
    public void A_picture_that_grows_becomes_sharper_without_a_gap()
    {
        var card = Place(new DownloadedTexture().At(0, 0, 100, 140));
        card.SetAsset("1", AssetType.Character);
        _game.StepUntil(() => card.Image.Picture != null, "The picture");
        var (small, bytes) = (card.Image.Picture!.Width, Bytes);

        card.At(0, 0, 630, 880);
        // The condition asserts too, so a single polled frame without a picture fails the test.
        // The place grows 6.3 times as wide, and more than three times the old width is enough to
        // count as sharper.
        _game.StepUntil(() =>
        {
            Assert.NotNull(card.Image.Picture);
            return card.Image.Picture.Width > 3 * small;
        }, "A sharper one");

        // Shrinking the place doesn't bring the small picture back: the area had grown about 40
        // times, and more than ten times the first bytes must still be held afterwards.
        card.At(0, 0, 100, 140);
        _game.Step(0.1);
        Assert.True(Bytes > 10 * bytes);
        card.UnloadResources();
        _game.Step(0.1);
        Assert.Equal(0, Bytes);
    }

    [Fact]
    public void A_picture_that_moves_to_a_larger_place_is_there_at_once()
    {
        var small = Place(new DownloadedTexture().At(0, 0, 100, 140));
        var large = Place(new DownloadedTexture().At(0, 0, 630, 880));
        small.SetAsset("1", AssetType.Character);
        _game.StepUntil(() => small.Image.Picture != null, "The picture");
        var standIn = small.Image.Picture!;

        // No step lies between letting go and taking again, so the small picture still exists and
        // can fill the large place until the sharper one comes. After that only the sharper one
        // may count in Bytes.
        small.UnloadResources();
        large.SetAsset("1", AssetType.Character);
        Assert.Same(standIn, large.Image.Picture);

        _game.StepUntil(() => large.Image.Picture != standIn, "A sharper one");
        _game.Step(0.1);
        Assert.Equal(large.Image.Picture!.Info.BytesSize64, Bytes);
    }

    [Fact]
    public void A_late_picture_fades_into_an_empty_place()
    {
        using var line = new ManualResetEventSlim();
        // Wait returns true once the line is set, so Fault answers false and the file goes out. If
        // nobody sets it for thirty seconds, Fault answers true.
        _server.Fault = (_, _) => !line.Wait(TimeSpan.FromSeconds(30));
        var late = Place(new DownloadedTexture().At(0, 0, 300, 400));
        late.SetAsset("1", AssetType.Character);
        _game.Step(0.2);
        line.Set();

        _game.StepUntil(() => late.Image.Picture != null, "The picture");
        Assert.InRange(late.Image.Appearance, 0, 0.5f);
        _game.Step(0.3);
        Assert.Equal(1, late.Image.Appearance);
    }

    [Fact]
    public void A_card_shows_the_plain_back_until_its_own_has_come()
    {
        _server.Add("backs/mine.png", File.ReadAllBytes(Path.Join(Content.Folder, "../tests/Game.Tests/LiveAssets/Pictures/etc2-rgb.png")));
        _game.First(_game.Get<IAssetDownloadService>().CheckForRequiredUpdates());
        var back = Place(new DownloadedMaterialTexture().At(0, 0, 630, 880));
        back.SetAsset("mine", AssetType.CardBack);
        var plain = back.Image.Picture;
        Assert.NotNull(plain);
        // The plain back fills the image from the start, so a picture being there says nothing
        // about the download. IsMissing tells whether the card's own has come.
        Assert.True(back.IsMissing);

        _game.StepUntil(() => !back.IsMissing, "The card's own back");
        Assert.NotSame(plain, back.Image.Picture);
        Assert.Equal(1, back.Image.Appearance);
        back.UnloadResources();
        Assert.Same(plain, back.Image.Picture);
    }

    [Fact]
    public void What_is_on_the_stage_comes_first()
    {
        DownloadedTexture below = Place(new DownloadedTexture().At(0, 5000, 300, 400)),
            visible = Place(new DownloadedTexture().At(0, 0, 300, 400));
        // The hidden one asks first, so a queue in order of asking would send for card 1 before
        // card 2.
        below.SetAsset("1", AssetType.Character);
        visible.SetAsset("2", AssetType.Character);

        _game.Step(0.2);
        // Waits in real time without stepping the game, so no further frame can start a second
        // request before the list is compared.
        SpinWait.SpinUntil(() => _server.Requests.Any(), TimeSpan.FromSeconds(10));
        Assert.Equal(["cards/2.png"], _server.Requests);

        _game.StepUntil(() => below.Image.Picture != null, "The one that nobody sees yet");
    }

    [Fact]
    public void A_page_that_was_left_keeps_nobody_waiting()
    {
        using var line = new ManualResetEventSlim();
        _server.Fault = (_, _) => !line.Wait(TimeSpan.FromSeconds(30));
        var left = Enumerable.Range(0, 4).Select(_ => Place(new DownloadedTexture().At(0, 0, 300, 400))).ToList();
        for (var i = 0; i < left.Count; i++)
            left[i].SetAsset($"{i}", AssetType.Character);
        _game.StepUntil(() => _server.Requests.Any(), "A request");
        // By now the request for card 0 is held at the server. The places for 1 to 3 are switched
        // off before theirs went out, so only 0 and 9 may appear; switching them on again fetches
        // the rest without another SetAsset.
        left.ForEach(picture => picture.Object.Active = false);
        var entered = Place(new DownloadedTexture().At(0, 0, 300, 400));
        entered.SetAsset("9", AssetType.Character);
        _game.Step(0.1);
        line.Set();
        _game.StepUntil(() => entered.Image.Picture != null, "The picture of the next page");
        Assert.Equal(["cards/0.png", "cards/9.png"], _server.Requests);

        left.ForEach(picture => picture.Object.Active = true);
        _game.StepUntil(() => left.TrueForAll(picture => picture.Image.Picture != null), "The others, once somebody is back");
    }

    [Fact]
    public void However_fast_places_change_each_ends_with_its_picture_and_none_is_left_over()
    {
        // The fixed seed gives the same changes in the same frames on every run.
        var random = new Random(1);
        var places = Enumerable.Range(0, 20).Select(_ => (Picture: Place(new DownloadedTexture()), Card: "")).ToArray();
        for (var frame = 0; frame < 400; frame++)
        {
            for (var changes = random.Next(6); changes > 0; changes--)
            {
                // The array holds value tuples. Without ref, Card would be written to a copy and
                // the sums below would count the wrong cards.
                ref var place = ref places[random.Next(places.Length)];
                place.Card = $"{random.Next(Cards)}";
                place.Picture.SetAsset(place.Card, AssetType.Character);
            }
            _game.Step();
        }

        _game.StepUntil(() => places.All(place => place.Card == "" || place.Picture.Image.Picture != null), "Every picture");
        _game.Step(0.1);
        // Places that end with the same card pay once: if 20 places end with 13 different cards,
        // Bytes must be 13 times the size of one picture. Places that were never drawn keep an
        // empty name and are left out.
        Assert.Equal(places.Select(place => place.Card).Where(card => card != "").Distinct()
            .Count() * places[0].Picture.Image.Picture!.Info.BytesSize64, Bytes);
        Assert.Equal(_server.Requests.Distinct(), _server.Requests);

        _stage.Destroy();
        _game.Step(0.1);
        Assert.Equal(0, Bytes);
    }

    T Place<T>(T picture) where T : Component
    {
        _stage.Add(picture);
        return picture;
    }
}
