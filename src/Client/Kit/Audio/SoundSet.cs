/*
 * Defines the game's sound events as data: each has a name, a bus, mostly layers of sound files,
 * and settings such as Loops or AtOnce. The buses form a tree under Master, shared layers and note
 * tables are made once for several events, and small helpers make layers that follow a pattern.
 * Functions in the layers read parameters and states when they are called, so a sound can follow a
 * spinning card or the crowd. Static fields are set from top to bottom, so buses, tables and
 * layers have to stand above Events, which uses them.
 */
using Fieldmark.Engine.Sound;

namespace Fieldmark.Client.Kit.Audio;

/// <summary>What each event of the game sounds like. Events are posted by these names; the files lie in content/sounds.</summary>
public static class SoundSet
{
    /// <summary>
    /// Root of the tree: it has no parent, and the other buses reach it through theirs. It has to
    /// come first, since a bus made before it would be given null as its parent.
    /// </summary>
    static readonly SoundBus Master = new("MASTER_AUDIO_BUS", Volume: "MASTER_VOLUME");
    /// <summary>
    /// Hangs straight from Master, beside Effects, so music and effects have separate volumes. The
    /// pulse of BTN_MATCH_FIND plays here and goes with the music, while the same file in the
    /// ambience of a match goes through Bed.
    /// </summary>
    static readonly SoundBus Music = new("MUSIC", Master, "MUSIC_VOLUME", MakesRoom: true);
    /// <summary>
    /// Parent of Ui, Foley and Crowd, which name no volume of their own, so SFX_VOLUME governs
    /// buttons, ball and stands together. Goals and match results play on it directly.
    /// </summary>
    static readonly SoundBus Effects = new("SFX", Master, "SFX_VOLUME");
    static readonly SoundBus Ui = new("UI", Effects);
    static readonly SoundBus Foley = new("FOLEY", Effects);
    static readonly SoundBus Crowd = new("CROWD", Effects);
    /// <summary>
    /// Below Crowd, so the ambience passes through Crowd, Effects and Master in turn. Only this bus
    /// and Music are marked MakesRoom; Crowd, with its cheers and groans, is not.
    /// </summary>
    static readonly SoundBus Bed = new("BED", Crowd, MakesRoom: true);

    /// <summary>D E F sharp A B and on, seen from the D: the notes that skill icons and points climb.</summary>
    static readonly float[] Scale = [1, 9 / 8f, 5 / 4f, 3 / 2f, 5 / 3f, 2, 9 / 4f, 5 / 2f, 3, 10 / 3f];

    /// <summary>
    /// The first six notes turned round: 2, 5/3, 3/2, 5/4, 9/8, 1, an octave down to the starting
    /// note. ENERGY_DOWN uses it where ENERGY_UP uses Scale, so a change to the first six notes of
    /// Scale changes both directions.
    /// </summary>
    static readonly float[] Falling = [.. Scale.Take(6).Reverse()];

    /// <summary>
    /// One layer object is shared by the standard click, the tabs and several card events, so a
    /// change to its files or to Vary reaches all of them. An event that should differ gets a layer
    /// of its own, as BTN_SMALL_RELEASE does with tap-1 at speed 1.15.
    /// </summary>
    static readonly SoundLayer Tap = new("tap-1", "tap-2", "tap-3") { Vary = 0.02f };
    /// <summary>
    /// A button with the default sounds plays this at the press and Tap at the click, so one touch
    /// is heard twice.
    /// </summary>
    static readonly SoundLayer LightTap = new("tap-light") { Vary = 0.04f };
    static readonly SoundLayer HeavyTap = new("tap-heavy") { Vary = 0.02f };
    static readonly SoundLayer Slide = new("slide-1", "slide-2") { Vary = 0.05f };
    static readonly SoundLayer Flick = new("flick-1", "flick-2", "flick-3") { Vary = 0.03f };
    /// <summary>
    /// Stands alone when a card lands, and is a second layer beside the whistle of a yellow card
    /// and the whoosh of UI_MTCH_CONTEST_CARDWHOOSHIN, so a change to it has to suit all three.
    /// </summary>
    static readonly SoundLayer Slap = new("slap-1", "slap-2") { Vary = 0.03f };

    /// <summary>
    /// A bare file name stands for a layer without further settings. Near a goal the ambience's
    /// calm, restless and pulse layers go from gains 1, 0 and 0.25 to 0.5, 1 and 1. A CARDSPIN of
    /// 25 gives the spinning loop gain 0.5 and speed 0.7125; from 50 on the gain stays at 1 while
    /// the speed goes on rising. For CARD_RISING, OfTier lists rising-2 to rising-9 and chooses
    /// index tier minus 2, so tier 5 takes index 3, rising-5.
    /// </summary>
    public static IReadOnlyCollection<SoundEvent> Events { get; } =
    [
        // Music, and what goes on under a match.
        new("MENUMUSIC", Music, "music-menus", new SoundLayer("music-tune") { RestsEveryOtherRound = true })
        {
            Loops = true, FadeIn = 0.8f, AtOnce = 1, GoesOn = true,
        },
        new("STOP_MENUMUSIC", Music) { Stops = "MENUMUSIC", FadeOut = 1.2f },
        new("BTN_MATCH_FIND", Music, "pulse") { Loops = true, FadeIn = 0.5f, AtOnce = 1 },
        new("STOP_BTN_MATCH_FIND", Music) { Stops = "BTN_MATCH_FIND", FadeOut = 0.6f },
        new("CWD_AMBIENCE_BED", Bed,
            new SoundLayer("crowd-calm") { Gain = values => IsNearGoal(values) ? 0.5f : 1 },
            new SoundLayer("crowd-restless") { Gain = values => IsNearGoal(values) ? 1 : 0 },
            new SoundLayer("pulse") { Gain = values => IsNearGoal(values) ? 1 : 0.25f }) { Loops = true, FadeIn = 2, AtOnce = 1 },
        new("STOP_CWD_AMBIENCE_BED", Bed) { Stops = "CWD_AMBIENCE_BED", FadeOut = 1.5f },

        // The stands.
        new("CWD_ATTACK_DRAW", Crowd, new SoundLayer("crowd-groan") { Volume = 0.6f }),
        new("CWD_ATTACK_GOAL", Crowd, "crowd-cheer"),
        new("CWD_ATTACK_LOSE", Crowd, "crowd-groan"),
        new("CWD_ATTACK_WIN", Crowd, "crowd-cheer"),
        new("CWD_ATTACKFINAL_START", Crowd, "crowd-rise"),
        new("CWD_ATTACKFLIP_LOSE", Crowd, new SoundLayer("crowd-groan") { Volume = 0.45f, Vary = 0.05f }),
        new("CWD_ATTACKFLIP_WIN", Crowd, new SoundLayer("crowd-cheer") { Volume = 0.45f, Vary = 0.05f }),
        new("CWD_CONTEST_START", Crowd, new SoundLayer("crowd-rise") { Volume = 0.7f }),
        new("CWD_MTCH_CONTEST_POSSESSIONAWW", Crowd, "crowd-groan"),
        new("CWD_MTCH_CONTEST_POSSESSIONBUILDUP", Crowd, "crowd-rise"),
        new("CWD_MTCH_CONTEST_POSSESSIONCHEER", Crowd, "crowd-cheer"),

        // Ball and referee.
        new("FOL_BALLPASS_EMPTY", Foley, new SoundLayer("pass") { Vary = 0.04f }),
        new("FOL_BALLPASS_PLAYER", Foley, new SoundLayer("pass") { Vary = 0.04f }),
        new("FOL_BALLRECEIVE_EMPTY", Foley, new SoundLayer("receive") { Vary = 0.04f, Volume = 0.6f }),
        new("FOL_BALLRECEIVE_PLAYER", Foley, new SoundLayer("receive") { Vary = 0.04f }),
        new("SHOT", Foley, "shot"),
        new("UI_GAME_START", Foley, "whistle-long"),
        new("UI_GAME_RESUME", Foley, "whistle-short"),
        new("UI_GAME_END", Foley, new SoundLayer("whistle-end") { Volume = 0.75f }) { IsBig = true },
        new("MATCH_WON", Effects, "match-won") { IsBig = true },
        new("MATCH_LOST", Effects, "match-lost") { IsBig = true },
        new("MATCH_DRAWN", Effects, new SoundLayer("draw") { Volume = 0.75f }) { IsBig = true },
        new("HALF_TIME", Foley, "whistle-long"),
        new("UI_GAME_YELLOWCARD1", Foley, "whistle-short", Slap),
        new("UI_GAME_YELLOWCARD2", Foley, "whistle-short", Slap),
        new("UI_GAME_REDCARD", Foley, "whistle-long", "drum"),

        // Results.
        new("UI_GOAL_SCORED_PLAYER", Effects, "goal") { IsBig = true, AtOnce = 1 },
        new("UI_GOAL_SCORED_OPPONENT", Effects, "goal-against") { IsBig = true, AtOnce = 1 },
        // A match has some twenty duels and a few goals.
        new("UI_ATTACKFINAL_GOAL", Effects, Duel("won"), Duel("drum")) { IsBig = true },
        new("UI_ATTACKFINAL_WIN", Effects, Duel("won")) { IsBig = true },
        new("UI_ATTACKFINAL_LOSE", Effects, Duel("lost")) { IsBig = true },
        new("UI_ATTACKFINAL_DRAW", Effects, Duel("draw")) { IsBig = true },

        // A duel: cards are turned, icons gathered.
        new("UI_ATTACKSEQUENCEBEGIN", Effects, new SoundLayer("drum-rise") { Volume = 0.75f }),
        new("UI_ATTACKCOUNT_ADD", Ui, new SoundLayer("note") { Tune = Scale, Volume = 0.8f }) { AtOnce = 4 },
        new("UI_ATTACKSKILL_HIGHLIGHT", Ui, new SoundLayer("note") { Tune = Scale, Volume = 0.5f }),
        new("UI_SKILLHIGHLIGHT_PLAYER", Ui, new SoundLayer("note") { Tune = Scale, Volume = 0.6f }),
        new("UI_SKILLHIGHLIGHT_OPP", Ui, new SoundLayer("note") { Tune = Scale, Speed = _ => 0.5f, Volume = 0.5f }),
        new("UI_ATTACKFLIP_PLAYER_WIN", Ui, "match"),
        new("UI_ATTACKFLIP_PLAYER_LOSE", Ui, "no-match"),
        new("UI_ATTACKFLIP_OPP_WIN", Ui, new SoundLayer("match") { Speed = _ => 0.5f }),
        new("UI_ATTACKFLIP_OPP_LOSE", Ui, "no-match"),
        new("UI_CARDBOOST_PLAYER", Ui, "boost"),
        new("UI_CARDBOOST_OPPONENT", Ui, "boost-theirs"),
        new("UI_CARDSLIDE_IN", Ui, "slide-long"),
        new("UI_CARDSLIDE_OUT", Ui, "slide-long-back"),
        new("UI_CARDSLIDE_UP", Ui, Slide),
        new("UI_MTCH_CONTEST_CARDWHOOSHIN", Ui, "whoosh-in", Slap),
        new("UI_MTCH_CONTEST_USERWHOOSHIN", Ui, "whoosh-in"),
        new("UI_MTCH_CONTEST_RESULTWHOOSH", Ui, "whoosh-big"),
        new("UI_MTCH_TRANSITIONWHOOSH", Ui, "whoosh-big"),
        new("VFX_CAMERAFLASH", Ui, "camera"),

        // Energy and time.
        new("ENERGY_UP", Ui, new SoundLayer("note") { Tune = Scale, Volume = 0.45f }),
        new("ENERGY_DOWN", Ui, new SoundLayer("note") { Tune = Falling, Volume = 0.45f }),
        new("ENERGY_UP_OPPONENT", Ui, new SoundLayer("note") { Tune = Scale, Speed = _ => 0.5f, Volume = 0.3f }),
        new("ENERGY_DOWN_OPPONENT", Ui, new SoundLayer("note") { Tune = Falling, Speed = _ => 0.5f, Volume = 0.3f }),
        new("ENERGY_STOLEN", Ui, "energy-stolen"),
        new("TIME_RUNNING_OUT", Ui, "wood"),
        new("NOT_ALLOWED", Ui, "dull"),

        // Buttons, popups, banners.
        new("UI_BTN_PRESS", Ui, LightTap),
        new("UI_BTN_STANDARD_RELEASE", Ui, Tap),
        new("BTN_SMALL_RELEASE", Ui, new SoundLayer("tap-1") { Speed = _ => 1.15f }),
        new("UI_BTN_BACK_RELEASE", Ui, new SoundLayer("tap-3") { Speed = _ => 0.85f }),
        new("UI_BTN_ENDTURN_RELEASE", Ui, HeavyTap),
        new("UI_BTN_ENDGAME_RELEASE", Ui, HeavyTap),
        new("UI_BTN_TAB1_RELEASE", Ui, Tap),
        new("UI_BTN_TAB2_RELEASE", Ui, Tap),
        new("UI_BTN_TAB3_RELEASE", Ui, Tap),
        new("UI_BTN_TAB4_RELEASE", Ui, Tap),
        new("TAB_SWIPE", Ui, "riffle"),
        new("POPUP_OPEN", Ui, "slide-long"),
        new("POPUP_CLOSE", Ui, "slide-long-back"),
        new("UI_BANNERSLIDE_IN", Ui, "slide-long"),
        new("UI_BANNERWHOOSH_IN", Ui, new SoundLayer("whoosh-in") { Volume = 0.7f }),
        new("UI_BANNERWHOOSH_OUT", Ui, Leaving("whoosh-out")),
        new("UI_WIPEHUD_BIG_IN", Ui, "whoosh-in"),
        new("UI_WIPEHUD_BIG_OUT", Ui, Leaving("whoosh-out")),
        new("UI_WIPEHUD_SMALL_IN", Ui, "slide-long"),
        new("UI_WIPEHUD_SMALL_OUT", Ui, Leaving("slide-long-back")),

        // Cards in the hand and on the pitch.
        new("CARDDRAW", Ui, Flick),
        new("CARDFLIP", Ui, "turn"),
        new("UI_CARD_DRAW", Ui, Flick),
        new("UI_CARD_TAP", Ui, Tap),
        new("UI_CARD_SELECT", Ui, Tap),
        new("UI_CARD_RELEASE", Ui, LightTap),
        new("UI_CARD_LAND", Ui, Slap),
        new("UI_CARD_GK_LAND", Ui, "slap-big"),
        new("UI_CARD_GK_CONFIRM", Ui, Tap),
        new("UI_CARD_SLOT_CONFIRM", Ui, LightTap),
        new("UI_CARD_SLOT_HIGHLIGHT", Ui, LightTap),
        new("UI_CARD_MOVE", Ui, Slide),
        new("UI_CARD_DISCARD", Ui, "discard"),
        new("UI_CARD_RECALL", Ui, "slide-long-back"),
        new("UI_CARD_REPLACE", Ui, "turn"),
        new("UI_CARD_EXHAUSTED", Ui, "rest"),
        new("UI_CARD_EXPAND_BIG", Ui, "grow"),
        new("UI_CARD_EXPAND_SMALL", Ui, new SoundLayer("grow") { Volume = 0.7f }),
        new("UI_CARD_SHRINK_BIG", Ui, "shrink"),
        new("UI_CARD_SHRINK_SMALL", Ui, new SoundLayer("shrink") { Volume = 0.7f }),
        new("UI_PITCH_DISCARD", Ui, "discard"),
        new("UI_PITCH_MOVE", Ui, "slide-long"),
        new("UI_PLAYER_MOVE", Ui, Slide),

        // Collection and decks.
        new("UI_DECK_CARD_SELECT", Ui, Flick),
        new("UI_DECK_CARD_DESELECT", Ui, Slide),
        new("UI_DECK_CARD_EXPAND", Ui, "grow"),
        new("UI_DECK_CARD_SHRINK", Ui, "shrink"),
        new("UI_DECK_CARD_PRINT", Ui, "riffle-long"),
        new("UI_DECK_CARD_DESTROY", Ui, "discard"),
        new("UI_DECK_CARD_SPIN", Ui, Slide),
        new("UI_DECK_CARD_SPIN_LP", Ui, new SoundLayer("spin")
        {
            Gain = values => Math.Min(1, values["CARDSPIN"] / 50),
            Speed = values => 0.4f + values["CARDSPIN"] / 80,
        }) { Loops = true, FadeIn = 0.1f, AtOnce = 1 },
        new("STOP_DECK_CARD_SPIN_LP", Ui) { Stops = "UI_DECK_CARD_SPIN_LP", FadeOut = 0.25f },
        new("UI_DECKBAR_ENTER", Ui, "slide-long"),
        new("UI_DECKBAR_EXIT", Ui, "slide-long-back"),
        new("UI_DECKBAR_EXPAND", Ui, "grow"),
        new("UI_DECKBAR_SHRINK", Ui, "shrink"),

        // Packs and rewards.
        new("UI_GACHA_SEQUENCE_START", Ui, "whoosh-big"),
        new("UI_GACHA_SEQUENCE_END", Ui, "whoosh-out"),
        new("UI_GACHA_REWARD_CARDPACK", Ui, "rattle"),
        new("UI_GACHA_CARDPACK_UNWRAP", Ui, "tear"),
        new("UI_GACHA_CARDSTACK_DROP", Ui, "riffle-long"),
        new("UI_GACHA_CARDSTACK_LAND", Ui, "slap-big"),
        new("UI_GACHA_CARD_TAP", Ui, Tap),
        new("UI_GACHA_CARD_SLIDE", Ui, Slide),
        new("CARD_RISING", Effects, OfTier("rising", 2)) { AtOnce = 1, IsBig = true },
        new("UI_GACHA_CARD_SLAM", Effects, OfTier("reveal", 1)) { AtOnce = 2, IsBig = true, Stops = "CARD_RISING", FadeOut = 0.1f },
        new("TESTGACHA", Effects, OfTier("reveal", 1)) { AtOnce = 2, IsBig = true },
        new("UI_GACHA_REWARD_CURRENCY", Ui, "coins"),
        new("UI_GACHA_REWARD_CONSUMABLE", Ui, "reward"),
        new("UI_GACHA_REWARD_COSMETIC", Ui, "reward-big"),
        new("UI_GACHA_REWARD_SLIDE_OUT", Ui, "slide-long-back"),
        new("UI_GACHA_REWARD_SUMMARY_APPEAR", Ui, "riffle"),
        new("UI_GACHA_REWARD_SUMMARY_REVEAL", Ui, "turn"),
        new("COINS", Ui, "coins"),
        new("SCORE_COUNTS", Ui, "count") { AtOnce = 6 },
    ];

    /// <summary>
    /// Sets the layers of a duel's result to 0.56, since duels are far more frequent than goals.
    /// The volume belongs to the layer, not to the file: MATCH_DRAWN plays the same draw file at
    /// 0.75.
    /// </summary>
    static SoundLayer Duel(string file) => new(file) { Volume = 0.56f };

    /// <summary>What goes is less important than what comes.</summary>
    static SoundLayer Leaving(string file) => new(file) { Volume = 0.5f };

    /// <summary>
    /// True only in the state ENERGETIC; in CALM or any other it is false and the ambience keeps
    /// its calm mix. The names have to match those given to SetState, as by the switch in
    /// SoundScenes, since a misspelt string would still compile.
    /// </summary>
    static bool IsNearGoal(SoundValues values) => values.Is("CROWDENERGY", "ENERGETIC");

    /// <summary>The tiers above the ninth are greeted like it.</summary>
    static SoundLayer OfTier(string file, int lowest) =>
        new([.. Enumerable.Range(lowest, 10 - lowest).Select(tier => $"{file}-{tier}")])
        {
            Choose = values => (int)values["ITEMTIER"] - lowest,
        };
}
