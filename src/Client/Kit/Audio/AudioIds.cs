/*
 * Gives sound names as numbers that can be written in code, sorted into nested classes by what
 * they name. Components such as ButtonAudio and PopupAudio take their default sounds from EVENTS,
 * while SoundSet defines events, buses and parameters by name. The two meet only if a number is
 * the hash of exactly the name used there, so a renamed event needs a new number here too. Equal
 * names have equal numbers wherever they stand, so a number alone doesn't tell a bus from a bank.
 */
namespace Fieldmark.Client.Kit.Audio;

/// <summary>Ids of everything in the sound set: the hash that <see cref="Engine.Sound.SoundId"/> makes of a name.</summary>
public static class AudioIds
{
    /// <summary>
    /// Many numbers lie above 2147483647, the largest int, so they have to be uint. As constants
    /// they are also copied into the code that uses them: an assembly built against an old number
    /// keeps it until it is rebuilt.
    /// </summary>
    public static class EVENTS
    {
        /// <summary>
        /// SoundSet makes this a loop with AtOnce 1, and it is STOP_BTN_MATCH_FIND that names it as
        /// the sound to fade out.
        /// </summary>
        public const uint BTN_MATCH_FIND = 2748303057;
        public const uint BTN_SMALL_RELEASE = 2743282149;
        public const uint CARDDRAW = 2431777725;
        public const uint CARDFLIP = 2044723518;
        public const uint CWD_AMBIENCE_BED = 1161292644;
        public const uint CWD_ATTACK_DRAW = 3609258757;
        public const uint CWD_ATTACK_GOAL = 1667365486;
        public const uint CWD_ATTACK_LOSE = 1402446132;
        public const uint CWD_ATTACK_WIN = 332138319;
        public const uint CWD_ATTACKFINAL_START = 1124536265;
        public const uint CWD_ATTACKFLIP_LOSE = 4033534227;
        public const uint CWD_ATTACKFLIP_WIN = 3324573450;
        public const uint CWD_CONTEST_START = 3907897093;
        public const uint CWD_MTCH_CONTEST_POSSESSIONAWW = 1195562883;
        public const uint CWD_MTCH_CONTEST_POSSESSIONBUILDUP = 3875799911;
        public const uint CWD_MTCH_CONTEST_POSSESSIONCHEER = 3297048991;
        public const uint FOL_BALLPASS_EMPTY = 997033473;
        public const uint FOL_BALLPASS_PLAYER = 1947426525;
        public const uint FOL_BALLRECEIVE_EMPTY = 2915036261;
        public const uint FOL_BALLRECEIVE_PLAYER = 968341009;
        public const uint MENUMUSIC = 679636833;
        public const uint NOT_ALLOWED = 684972921;
        /// <summary>
        /// PopupAudio posts this by default in OnDisable and POPUP_OPEN in OnEnable, so the pair
        /// follows the component being switched off and on.
        /// </summary>
        public const uint POPUP_CLOSE = 910251516;
        public const uint POPUP_OPEN = 2576488;
        /// <summary>
        /// Events that start with STOP_ have no layers of their own in SoundSet: each names the
        /// loop it ends and how it fades, here with a FadeOut of 0.6.
        /// </summary>
        public const uint STOP_BTN_MATCH_FIND = 1427650992;
        public const uint STOP_CWD_AMBIENCE_BED = 1753446353;
        /// <summary>
        /// It ends UI_DECK_CARD_SPIN_LP; the name of the loop has a UI_ that this one lacks, so the
        /// pair can't be found by putting STOP_ before the name.
        /// </summary>
        public const uint STOP_DECK_CARD_SPIN_LP = 782928898;
        public const uint STOP_MENUMUSIC = 2753202630;
        public const uint TAB_SWIPE = 3925389137;
        /// <summary>
        /// Draws on the same reveal files as UI_GACHA_CARD_SLAM, picked by ITEMTIER, but doesn't
        /// end CARD_RISING as that one does.
        /// </summary>
        public const uint TESTGACHA = 3939897365;
        public const uint UI_ATTACKCOUNT_ADD = 908417643;
        public const uint UI_ATTACKFINAL_GOAL = 3772307612;
        public const uint UI_ATTACKFINAL_LOSE = 3383996498;
        public const uint UI_ATTACKFINAL_WIN = 3243400777;
        public const uint UI_ATTACKFLIP_OPP_LOSE = 2540989635;
        public const uint UI_ATTACKFLIP_OPP_WIN = 1436309914;
        public const uint UI_ATTACKFLIP_PLAYER_LOSE = 2537069535;
        public const uint UI_ATTACKFLIP_PLAYER_WIN = 4193180902;
        public const uint UI_ATTACKSEQUENCEBEGIN = 1182830844;
        public const uint UI_ATTACKSKILL_HIGHLIGHT = 1802471692;
        public const uint UI_BANNERSLIDE_IN = 532937559;
        public const uint UI_BANNERWHOOSH_IN = 2433873044;
        public const uint UI_BANNERWHOOSH_OUT = 3929440051;
        public const uint UI_BTN_BACK_RELEASE = 2751259578;
        public const uint UI_BTN_ENDGAME_RELEASE = 1908859752;
        public const uint UI_BTN_ENDTURN_RELEASE = 1378062131;
        /// <summary>
        /// Default of ButtonAudio for a press; UI_BTN_STANDARD_RELEASE is its default for the click
        /// that follows. Either can be set to null on a button to leave it out.
        /// </summary>
        public const uint UI_BTN_PRESS = 1577818146;
        public const uint UI_BTN_STANDARD_RELEASE = 475399872;
        public const uint UI_BTN_TAB1_RELEASE = 593979517;
        public const uint UI_BTN_TAB2_RELEASE = 2219417246;
        public const uint UI_BTN_TAB3_RELEASE = 3763656447;
        public const uint UI_BTN_TAB4_RELEASE = 2697635048;
        public const uint UI_CARD_DISCARD = 4194358319;
        public const uint UI_CARD_DRAW = 3899802317;
        public const uint UI_CARD_EXHAUSTED = 4244497728;
        public const uint UI_CARD_EXPAND_BIG = 98251784;
        public const uint UI_CARD_EXPAND_SMALL = 2573240919;
        public const uint UI_CARD_GK_CONFIRM = 2077397268;
        public const uint UI_CARD_GK_LAND = 1445519851;
        public const uint UI_CARD_LAND = 1888205912;
        public const uint UI_CARD_MOVE = 4254150456;
        public const uint UI_CARD_RECALL = 4173546308;
        public const uint UI_CARD_RELEASE = 2623782254;
        public const uint UI_CARD_REPLACE = 2086205981;
        public const uint UI_CARD_SELECT = 137217067;
        public const uint UI_CARD_SHRINK_BIG = 2465184927;
        public const uint UI_CARD_SHRINK_SMALL = 1250771696;
        public const uint UI_CARD_SLOT_CONFIRM = 4207166354;
        public const uint UI_CARD_SLOT_HIGHLIGHT = 4222441486;
        public const uint UI_CARD_TAP = 862373538;
        public const uint UI_CARDBOOST_OPPONENT = 3014308719;
        public const uint UI_CARDBOOST_PLAYER = 1513639519;
        public const uint UI_CARDSLIDE_IN = 2550150023;
        public const uint UI_CARDSLIDE_OUT = 3898037626;
        public const uint UI_CARDSLIDE_UP = 2483039725;
        public const uint UI_DECK_CARD_DESELECT = 4243592432;
        public const uint UI_DECK_CARD_DESTROY = 1749802385;
        public const uint UI_DECK_CARD_EXPAND = 2118204017;
        public const uint UI_DECK_CARD_PRINT = 3773325198;
        public const uint UI_DECK_CARD_SELECT = 4153874585;
        public const uint UI_DECK_CARD_SHRINK = 3461498210;
        public const uint UI_DECK_CARD_SPIN = 3700650509;
        /// <summary>
        /// A loop whose loudness and speed follow CARDSPIN, so whoever plays it has to keep that
        /// parameter up to date.
        /// </summary>
        public const uint UI_DECK_CARD_SPIN_LP = 920329356;
        public const uint UI_DECKBAR_ENTER = 2027249151;
        public const uint UI_DECKBAR_EXIT = 3926818599;
        public const uint UI_DECKBAR_EXPAND = 552601819;
        public const uint UI_DECKBAR_SHRINK = 3259914480;
        public const uint UI_GACHA_CARD_SLAM = 3673226163;
        public const uint UI_GACHA_CARD_SLIDE = 860386019;
        public const uint UI_GACHA_CARD_TAP = 4144371971;
        public const uint UI_GACHA_CARDPACK_UNWRAP = 382212544;
        public const uint UI_GACHA_CARDSTACK_DROP = 3688374353;
        public const uint UI_GACHA_CARDSTACK_LAND = 1981867845;
        public const uint UI_GACHA_REWARD_CARDPACK = 3662082128;
        public const uint UI_GACHA_REWARD_CONSUMABLE = 2947948308;
        public const uint UI_GACHA_REWARD_COSMETIC = 2397499436;
        public const uint UI_GACHA_REWARD_CURRENCY = 817833168;
        public const uint UI_GACHA_REWARD_SLIDE_OUT = 1922002825;
        public const uint UI_GACHA_REWARD_SUMMARY_APPEAR = 351116201;
        public const uint UI_GACHA_REWARD_SUMMARY_REVEAL = 2456682713;
        public const uint UI_GACHA_SEQUENCE_END = 2173359130;
        public const uint UI_GACHA_SEQUENCE_START = 1012291849;
        public const uint UI_GAME_END = 399903794;
        public const uint UI_GAME_REDCARD = 2740914970;
        public const uint UI_GAME_RESUME = 2256327938;
        public const uint UI_GAME_START = 374915857;
        public const uint UI_GAME_YELLOWCARD1 = 2774745382;
        public const uint UI_GAME_YELLOWCARD2 = 2774745381;
        public const uint UI_GOAL_SCORED_OPPONENT = 3382000952;
        public const uint UI_GOAL_SCORED_PLAYER = 2304377260;
        public const uint UI_MTCH_CONTEST_CARDWHOOSHIN = 3110057877;
        public const uint UI_MTCH_CONTEST_RESULTWHOOSH = 4021255225;
        public const uint UI_MTCH_CONTEST_USERWHOOSHIN = 3691787762;
        public const uint UI_MTCH_TRANSITIONWHOOSH = 934411732;
        public const uint UI_PITCH_DISCARD = 4289034143;
        public const uint UI_PITCH_MOVE = 3304833768;
        public const uint UI_PLAYER_MOVE = 3006116215;
        public const uint UI_SKILLHIGHLIGHT_OPP = 831256601;
        public const uint UI_SKILLHIGHLIGHT_PLAYER = 2296064381;
        public const uint UI_WIPEHUD_BIG_IN = 4289852489;
        public const uint UI_WIPEHUD_BIG_OUT = 3542030824;
        public const uint UI_WIPEHUD_SMALL_IN = 1685012364;
        public const uint UI_WIPEHUD_SMALL_OUT = 2920417707;
        public const uint VFX_CAMERAFLASH = 1701417107;
    }

    /// <summary>
    /// CROWD, MUSIC and UI have the same numbers here as in BUSSES, because the hash sees only the
    /// name; what kind of thing is meant must come from where the number is used.
    /// </summary>
    public static class BANKS
    {
        public const uint INIT = 1355168291;
        public const uint CROWD = 2848349012;
        public const uint MUSIC = 3991942870;
        public const uint UI = 1551306167;
    }

    /// <summary>
    /// Seven of these are buses in SoundSet: MASTER_AUDIO_BUS at the root, MUSIC and SFX below it,
    /// UI, FOLEY and CROWD below SFX, and BED below CROWD.
    /// </summary>
    public static class BUSSES
    {
        public const uint BED = 446279778;
        public const uint BED_01 = 3606562624;
        public const uint BEDUCKED = 864675866;
        public const uint CHANT = 4259462503;
        public const uint CHANT_01 = 2106847915;
        public const uint CROWD = 2848349012;
        public const uint CROWD_01 = 2932948218;
        public const uint DUCK = 2617048678;
        public const uint FOLEY = 247557814;
        public const uint FOLEY_01 = 2440698692;
        public const uint MASTER_AUDIO_BUS = 3803692087;
        public const uint MENU = 2607556080;
        public const uint MENU_01 = 3325358566;
        public const uint MUSIC = 3991942870;
        public const uint SFX = 393239870;
        public const uint UI = 1551306167;
        public const uint UI_01 = 2825192955;
    }

    /// <summary>
    /// SoundSet reads CARDSPIN and ITEMTIER by name when it shapes a sound, and gives the names
    /// ending in _VOLUME to its buses. The sliders in SoundScenes set CARDSPIN and MASTER_VOLUME
    /// from 0 to 100 and ITEMTIER from 1 to 12.
    /// </summary>
    public static class GAME_PARAMETERS
    {
        public const uint CARDSPIN = 1804094231;
        public const uint DUCKER = 298685095;
        public const uint FLANGEMIX = 4138675156;
        public const uint ITEMTIER = 134762436;
        public const uint MASTER_VOLUME = 4179668880;
        public const uint MUSIC_VOLUME = 1006694123;
        public const uint SFX_VOLUME = 1564184899;
    }

    public static class AUDIO_DEVICES
    {
        public const uint NO_OUTPUT = 2317455096;
        public const uint SYSTEM = 3859886410;
    }

    /// <summary>
    /// A state is a pair of numbers, GROUP for the thing that changes and one from STATE for what
    /// it is now; SoundScenes sets such a pair by name, as CROWDENERGY and ENERGETIC.
    /// </summary>
    public static class STATES
    {
        public static class CROWDENERGY
        {
            public const uint GROUP = 195820352;

            public static class STATE
            {
                /// <summary>
                /// SoundSet tests only for ENERGETIC, so CALM and NONE give the same mix of the
                /// ambience there.
                /// </summary>
                public const uint CALM = 3753286132;
                public const uint ENERGETIC = 3900459867;
                public const uint NONE = 748895195;
            }
        }

        public static class FLANGEEFFECT
        {
            public const uint GROUP = 2807132773;

            public static class STATE
            {
                public const uint NONE = 748895195;
                public const uint OFF = 930712164;
                public const uint ON = 1651971902;
            }
        }
    }

    public static class SWITCHES
    {
        /// <summary>
        /// SoundSet reads the tier of a card from the parameter ITEMTIER, so it is that number
        /// which picks the reveal files.
        /// </summary>
        public static class CARDTIER
        {
            public const uint GROUP = 3711477663;

            public static class SWITCH
            {
                /// <summary>
                /// Names that differ only in their last character have close numbers here,
                /// 3434871822 down to 3434871814 for tiers 1 to 9, but TIER10 is a character longer
                /// and lies far off. So don't reckon one tier's number from another's; take the
                /// constant.
                /// </summary>
                public const uint TIER1 = 3434871822;
                public const uint TIER2 = 3434871821;
                public const uint TIER3 = 3434871820;
                public const uint TIER4 = 3434871819;
                public const uint TIER5 = 3434871818;
                public const uint TIER6 = 3434871817;
                public const uint TIER7 = 3434871816;
                public const uint TIER8 = 3434871815;
                public const uint TIER9 = 3434871814;
                public const uint TIER10 = 1508756026;
            }
        }

        public static class DEFAULT
        {
            public const uint GROUP = 782826392;
        }
    }
}
