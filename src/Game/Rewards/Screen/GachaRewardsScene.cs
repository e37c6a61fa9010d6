/*
 * Builds the screen for opening rewards and, beside it, sample scenes that fill its parts with
 * example data. Build wraps a loader, which brings an empty view model, as a scene. Preview
 * assembles by hand the cards, room, rings and flare of an opening, and gives each moving piece a
 * Swing. The three test scenes differ in how data arrives: Pack has an Opener start a transition,
 * Summary assigns the model at once, and AllKinds skips the screen and fills only a card
 * container. Cards and Example make the rewards and models that they share.
 */
using Fieldmark.Client.LiveAssets;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.PlayerState.Rewards;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Rewards.Card;
using Fieldmark.Game.Rewards.Opening;
using CardLayout = Fieldmark.Art.CardLayout;
using CardTier = Fieldmark.Client.PlayerState.CardTier;

namespace Fieldmark.Game.Rewards.Screen;

/// <summary>The screen on which packs are opened.</summary>
static class GachaRewardsScene
{
    public const string Name = "GachaRewards", Route = "/frontend/rewards";

    public static SceneObject Build() =>
        new GachaRewardsLocationLoader { ViewModel = new(), ChangeModelType = ChangeModelType.Transition }.AsScene(Name);

    /// <summary>A card of each stock as an opening moves them, turning over and flying, with all that lies around it.</summary>
    public static SceneObject Preview()
    {
        // One pixel is enough: its snapshot serves as the art of each card here, so no art has to
        // be loaded first. The snapshot stays usable after the surface is disposed of at the end
        // of the method.
        using var surface = Runtime.CreateSurface(new SKSizeI(1, 1));
        var picture = surface.Snapshot();
        var space = new Perspective { Matrix = Perspective.FromEye(new Vector2(540, 1100), 2000) };
        // Row 0 turns about the upright axis, as a card being turned over does, and row 1 about
        // the axis of depth, which tilts it in its own plane. Each row holds the bare picture in
        // column 0 and the three tiers in columns 1 to 3.
        foreach (var (row, axis) in new[] { Vector3.UnitY, Vector3.UnitZ }.Index())
        {
            Add(new RawImage { Picture = picture }, 0);
            foreach (var (index, tier) in new[] { CardTier.Tier5, CardTier.Tier9, CardTier.Collector }.Index())
            {
                var card = new FullCardViewModel { Model = new(CardData.GetExampleWithTier(tier) with { Id = "" }) };
                card.Art.Picture = picture;
                Add(card, 1 + index);
            }

            // Columns are 265 apart and rows 700. The last card of the second row thus lies at x =
            // 20 + 3 * 265 = 815 and y = 1000, and ends at x = 1055.
            void Add(SceneObject item, int column) =>
                space.Children(item.And(new Swing(axis)).At(20 + 265 * column, 300 + 700 * row, 240, 335));
        }
        // As it is looked at: it keeps a picture of itself, as large as no other card has.
        var shown = new FullCardViewModel { Model = new(CardData.GetExampleWithTier(CardTier.Base) with { Id = "" }) };
        shown.Art.Picture = picture;
        shown.Sized(CardLayout.Width, CardLayout.Height);
        Pose.Presentation.Put(shown);
        space.Children(shown);
        var room = new Room { Colour = Palette.Ground, Vignette = Palette.Ink };
        return new SceneObject("Preview", room, new RevealRings { Opened = RevealRings.Count - 0.5f, Rays = 0.5f }).Children(
            space, new SimpleLensFlare(bokehAmount: 6) { Light = new Vector2(850, 450), Brightness = 0.5f });
    }

    /// <summary>
    /// The view model is caught on its way into the scene, because the Opener beside it has to
    /// drive that same instance.
    /// </summary>
    [TestScene("rewards-pack")]
    static SceneObject Pack() =>
        new SceneObject("Scene", new GachaRewardScreenViewModel().Out(out var view)).And(new Opener(view));

    [TestScene("rewards-summary")]
    static SceneObject Summary() => new("Scene", new GachaRewardScreenViewModel
    {
        Model = Example(
        [
            new SingleRewardData("GOLD", AssetType.CurrencyLarge, RewardType.Currency, 1000),
            new SingleRewardData("back-05", AssetType.CardBack, RewardType.Cosmetic, 1),
            new SingleRewardData("pass-1", AssetType.PassLarge, RewardType.Pass, 1),
            .. Cards(CardTier.Base, CardTier.Tier9, CardTier.FieldmarkPerformers),
        ]),
    });

    [TestScene("rewards-cards")]
    static SceneObject AllKinds()
    {
        var grid = new Grid { Columns = 3, CellSize = new Vector2(CardLayout.Width, CardLayout.Height), Spacing = new Vector2(60) };
        SingleRewardData[] items =
        [
            new("GOLD", AssetType.CurrencyLarge, RewardType.Currency, 1000),
            new("TICKET", AssetType.CurrencyLarge, RewardType.Consumable, 2),
            new("back-05", AssetType.CardBack, RewardType.Cosmetic, 1),
            new("banner-07", AssetType.Banner, RewardType.Cosmetic, 1),
            new("pass-1", AssetType.PassLarge, RewardType.Pass, 1),
        ];
        // The width is that of three cards and the two gaps of 60 between them. Five items and one
        // card make two rows. The grid is laid out with cards of full size and only then scaled
        // down as a whole.
        return Page(grid.At(60, 300, 3 * CardLayout.Width + 120, 3 * CardLayout.Height).Around(0, 0).Scaled(0.47f).With(
            new GachaCardContainerViewModel
            {
                Container = grid, Template = static () => new GachaCardViewModel { Turn = 1 },
                Model = new([.. items, .. Cards(CardTier.Tier9)], cardBackId: null),
            }));
    }

    /// <summary>
    /// The second argument follows the numeric value of the tier, so a tier whose value is 3 gets
    /// 15.
    /// </summary>
    static List<SingleRewardData> Cards(params CardTier[] tiers) =>
        [.. tiers.Select(tier => new SingleRewardData(CardData.GetExampleWithTier(tier), (int)tier * 5))];

    static GachaRewardScreenModel Example(List<BundleRewardData> rewards) =>
        new(rewards, CardBackId: null) { StartingCollectionValue = 1240, ShowCollectionScore = true };

    /// <summary>Does what the loader would, once the scene is live.</summary>
    sealed class Opener(GachaRewardScreenViewModel view) : Component
    {
        /// <summary>
        /// Start can't be awaited, so the running transition is handed to RunOn. The five cards lie
        /// in a single pack, which is the only reward of the model.
        /// </summary>
        protected override void Start() => view.TransitionToModel(Example(
            [new PackRewardData(Cards(CardTier.Base, CardTier.Tier3, CardTier.Tier5, CardTier.Tier9, CardTier.Collector), "PACK_SEASON")]))
            .RunOn();
    }

    /// <summary>Never lets a card look the same in two frames: one that lies still is drawn in another way.</summary>
    sealed class Swing(Vector3 axis) : Component
    {
        /// <summary>
        /// The angle runs between 0.2 and 0.4 radians and so never reaches zero, where the card
        /// would lie square to its place. At time 0 it is 0.3, about 17 degrees.
        /// </summary>
        protected override void Update() =>
            Object.Rotation = Quaternion.CreateFromAxisAngle(axis, 0.3f + 0.1f * MathF.Sin(5 * (float)Runtime.Time.Now));
    }
}
