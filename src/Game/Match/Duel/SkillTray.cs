/*
 * Keeps a side's skill icons in a row of sockets and animates how they get there. Gather starts
 * Arrive, which launches a flight for each skill and fills the row from the left as the flights
 * land. A press sets the shared flag _isHurried, which stops whatever has not started yet, and
 * Gather shows the full row itself. ShowMatch pairs skills with rings by position, so it relies on
 * the array that Show stored last.
 */
using Fieldmark.Client.PlayerState;
using Fieldmark.Client.Ui.Cards;
using Fieldmark.Game.Match.Pitch;

namespace Fieldmark.Game.Match.Duel;

/// <summary>The skills that a side has on the pitch: gathered from its cards before the duel, they light up when a flip matches.</summary>
public sealed class SkillTray : Component
{
    const float Size = AttackSkillIconViewModel.Size, Step = 86, Margin = 14;
    const float FlightSeconds = 0.2f, IconSeconds = 0.06f;

    readonly bool _isPlayer;
    readonly AttackSkillIconContainerViewModel _icons = new() { Template = static () => new() };
    readonly Box _tray = new() { Colour = Palette.Ink.WithAlpha(150), Radius = Size, EdgeColour = Palette.Lamp };
    readonly Box[] _rings = [.. Enumerable.Range(0, 5).Select(Socket)];
    SkillType[] _skills = [];
    bool _isHurried;

    public SkillTray(bool isPlayer)
    {
        _isPlayer = isPlayer;
        // Wide enough for five icons whose left edges lie Step apart, with a margin at both ends.
        _tray.At(isPlayer ? 554 : 34, isPlayer ? 1712 : 108, 4 * Step + Size + 2 * Margin, Size + 2 * Margin);
        this.Children(_tray.Children([.. _rings, _icons.And(new Row { Spacing = Step - Size }).Fill(Margin)]));
    }

    public SceneObject IconsTransform => _tray;

    /// <summary>A frame around the icons, while the academy speaks of them.</summary>
    public bool IsPointedOut
    {
        set => _tray.Edge = value ? 8 : 0;
    }

    /// <summary>
    /// Also clears the rings, so matches marked earlier are lost with each call.
    /// </summary>
    public void Show(SkillType[] skills)
    {
        _skills = skills;
        _icons.Model = new(skills);
        foreach (var ring in _rings)
            ring.Edge = 0;
    }

    public void Enter(float share) => _tray.Scaled(Ease.Spring(share));

    /// <summary>One skill after the other flies in from the cards that have it. A press brings the rest at once.</summary>
    public async Task Gather(SkillType[] skills, PitchCardViewModel[] cards)
    {
        if (skills.Length == 0)
            return;
        _isHurried = false;
        var arriving = Arrive(skills, cards);
        await Runtime.Frames.Until(() => arriving.IsCompleted || Runtime.Input.WasTouched, Destroyed);
        // Must be set before the full row is shown: Arrive would otherwise go on and replace it
        // with a shorter one. Discs already in the air finish their flight unawaited.
        _isHurried = !arriving.IsCompleted;
        if (_isHurried)
            Show(skills);
        else
            await arriving;
    }

    public Task Pulse(SkillType[] skills) => _icons.PlayHighlightAnim(skills, true);

    /// <summary>Rings the skills that a flip has matched, for the rest of the duel.</summary>
    public Task ShowMatch(SkillType[] skills)
    {
        // A ring once lit stays lit when later flips match other skills.
        foreach (var (skill, ring) in _skills.Zip(_rings))
            if (skills.Contains(skill))
                ring.Edge = 6;
        return Pulse(skills);
    }

    /// <summary>
    /// Keeps step with Launch: the third skill leaves after 0.12 seconds and lands at 0.32, which
    /// is when the third pass shows it.
    /// </summary>
    async Task Arrive(SkillType[] skills, PitchCardViewModel[] cards)
    {
        var flights = Task.WhenAll(skills.Select((skill, place) => Launch(skill, place, cards)));
        await this.Wait(FlightSeconds);
        for (var count = 1; count <= skills.Length && !_isHurried; count++)
        {
            Show(skills[..count]);
            this.PostSound(_isPlayer ? AudioIds.EVENTS.UI_SKILLHIGHLIGHT_PLAYER : AudioIds.EVENTS.UI_SKILLHIGHLIGHT_OPP);
            Pulse([skills[count - 1]]).RunOn();
            await this.Wait(IconSeconds);
        }
        await flights;
    }

    /// <summary>
    /// Reaches 7 beyond its icon on each side: place 2 starts at 14 + 172 - 7 = 179.
    /// </summary>
    static Box Socket(int place) => new Box { Colour = Palette.Ink.WithAlpha(110), Radius = Size, EdgeColour = Palette.Chalk }
        .At(Margin + place * Step - 7, Margin - 7, Size + 14, Size + 14);

    async Task Launch(SkillType skill, int place, PitchCardViewModel[] cards)
    {
        await this.Wait(place * IconSeconds);
        if (_isHurried)
            return;
        // Several cards may have the skill; each visible icon of it sends a disc to the same
        // socket.
        var sources = cards.SelectMany(static card => card.SkillTypeTransform.FindAll<SkillTypeIconViewModel>())
            .Where(icon => icon.IsLive && icon.Model?.Type == skill);
        await Task.WhenAll([
            .. cards.Select(card => card.HighightSkills([skill])),
            .. sources.Select(icon => Fly(skill, Middle(icon), Middle(_rings[place]))),
        ]);
    }

    async Task Fly(SkillType skill, Vector2 from, Vector2 to)
    {
        var disc = new SkillDisc { Type = skill }.Sized(Size, Size).Object;
        Object.Add(disc);
        await this.Animate(FlightSeconds, share =>
            disc.Scaled(float.Lerp(0.55f, 1, share)).Position = Vector2.Lerp(from, to, Ease.In(share)));
        disc.Destroy();
    }

    /// <summary>
    /// Discs are children of this object, so stage positions are converted to its own space.
    /// </summary>
    Vector2 Middle(SceneObject item) => Object.FromStage(item.StageMiddle);
}
