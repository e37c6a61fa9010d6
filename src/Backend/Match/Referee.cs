using Fieldmark.Backend.Modes;
using Fieldmark.Backend.World;
using static Fieldmark.Backend.Match.DocumentObject;

namespace Fieldmark.Backend.Match;

/// <summary>Carries out one input on a copy of the match that is its own, and notes every document to show on the way.</summary>
/// <remarks>A rehearsal is seen by nobody: it draws up no documents.</remarks>
sealed partial class Referee(MatchState match, long now, bool isRehearsal = false)
{
    readonly List<DocumentObject> _documents = [];

    /// <summary>What only the next document tells.</summary>
    (string Name, object? Value)[] _moments = [];

    public MatchChange Change => new(match, _documents);

    public void Begin()
    {
        if (match.Setup.AcademyStage is { } stage)
            SetUpLesson(Lesson.Of(stage));
        else
        {
            foreach (var side in match.Teams)
            {
                match.Shuffle(side.Deck);
                while (side.Hand.Count < MatchRules.HandLimit)
                    side.AddToHand(TakeTop(side));
            }
        }
        Publish(0);
    }

    public void FinishSetup()
    {
        match.SetupFinished = true;
        Publish(0);
    }

    public void KickOff()
    {
        if (!match.SetupFinished)
            FinishSetup();
        if (match.Setup.AcademyStage is { } stage)
        {
            StartLesson(Lesson.Of(stage));
            return;
        }
        FlipForPossession();
        StartTurn();
    }

    public bool Act(int team, MatchAction action)
    {
        var side = match.Teams[team];
        (side.SecondsShown, side.IsOverdue) = (0, false);
        if (action is Concede)
        {
            Stop();
            Show("teamConceded", ("id", NextId()), ("team", Number(team)));
            match.CanSurrender = false;
            Publish();
            Finish(1 - team, conceded: true);
            return true;
        }
        side.HasMoved = true;
        var request = match.Request!;
        return request.Moves is { } moves ? Choose(team, moves, action) : Answer(request, action);
    }

    public void TimeOut()
    {
        var request = match.Request!;
        var side = match.Teams[request.Team];
        match.Request = null;
        // Whatever he was shown before, he had the time to watch it.
        (side.SecondsShown, side.IsOverdue) = (0, match.Setup.Teams[1 - request.Team].Computer is null);
        side.Strikes++;
        Publish(Seconds.Strike);
        if (side.Strikes >= MatchRules.StrikeLimit)
        {
            Finish(1 - request.Team, conceded: true);
            return;
        }
        if (request.Kind != RequestKind.ChooseAction && (request.Kind != RequestKind.DiscardCard || request.Optional))
        {
            TakePicked(request, request.Optional ? [] : request.Cards[..request.Count]);
            match.Triggers.Clear();
        }
        // To ask him now which cards are too many would cost him another strike for the same lapse.
        while (match.Phase is { Fast: false } && side.Hand.Count > MatchRules.HandLimit)
        {
            var cheapest = Discardable(request.Team).Select(card => card.Card).MinBy(card => match.Card(request.Team, card).Printed.Cost);
            Discard(side, cheapest);
            side.ForcedDiscard = new(NextId(), cheapest);
            Publish(Seconds.Other);
        }
        EndPhase();
    }

    public void AskAgain(long? deadline)
    {
        var request = match.Request!;
        var anew = NewRequest(request.Team, request.Kind);
        match.Request = request with
        {
            Id = anew.Id, EarlierIds = [.. request.EarlierIds ?? [], request.Id], Deadline = deadline ?? anew.Deadline,
        };
        Publish(Seconds.Other);
    }

    /// <summary>Has the next document tell of something that happens, under an id of its own. Clients show it once.</summary>
    void Show(string name, params (string, object?)[] members) =>
        _moments = [.. _moments, (name, new DocumentObject(members))];

    void ShowBanner(string type, params (string, object?)[] payload) =>
        Show("banner", ("id", NextId()), ("type", type), ("payload", new DocumentObject(payload)));

    void Publish() => Publish(_moments.Length == 0 ? Seconds.Other : Seconds.Banner);

    /// <summary>Notes the present state as the next document. The one after that no longer tells what has happened.</summary>
    void Publish(int seconds)
    {
        if (!isRehearsal)
            _documents.Add(MatchDocument.Of(match, _moments));
        _moments = [];
        foreach (var side in match.Teams)
        {
            side.SecondsShown += seconds;
            side.ForcedDiscard = side.SilentDiscard = null;
        }
    }

    string NextId() => "e" + ++match.LastId;

    Request NewRequest(int team, RequestKind kind)
    {
        var side = match.Teams[team];
        var seconds = (side.IsOverdue ? MatchRules.OverdueAnswerSeconds : MatchRules.AnswerSeconds) + side.SecondsShown;
        return new("r" + ++match.LastId, team, kind)
        {
            Deadline = match.Setup.Teams[team].Computer is null && match.Setup.Mode != GameMode.Academy ? now + seconds : null,
        };
    }

    void Stop()
    {
        match.Request = null;
        match.Phase = null;
    }

    void Finish(int winner, bool conceded)
    {
        Stop();
        match.CanSurrender = false;
        var isInNewWeek = match.Setup is { Mode: GameMode.Competitive, BegunAt: { } begun }
            && CupWeek.At(begun) != CupWeek.At(DateTimeOffset.FromUnixTimeSeconds(now));
        match.Result = new(winner, conceded, isInNewWeek);
        Publish(0);
    }

    static int TakeTop(TeamState side)
    {
        var card = side.Deck[^1];
        side.Deck.RemoveAt(side.Deck.Count - 1);
        return card;
    }

    void Draw(TeamState side)
    {
        FillDeck(side);
        if (side.Deck.Count > 0)
            side.AddToHand(TakeTop(side));
    }

    /// <summary>Puts the shuffled discard pile below a deck that holds too few cards, and shows that by itself.</summary>
    void FillDeck(TeamState side, int cards = 1)
    {
        if (side.Deck.Count >= cards || side.DiscardPile.Count == 0)
            return;
        // What a player has just discarded has to be seen on the pile before the pile goes.
        match.Request = null;
        if (_documents.Count == 0)
            Publish(Seconds.Other);
        match.Shuffle(side.DiscardPile);
        side.Deck.InsertRange(0, side.DiscardPile);
        side.DiscardPile.Clear();
        Publish(Seconds.Other);
    }

    static void Discard(TeamState side, int card)
    {
        var slot = side.SlotOf(card);
        if (slot >= 0)
            side.Slots[slot] = -1;
        else if (!side.Hand.Remove(card))
            side.Deck.Remove(card);
        side.Cards[card] = default;
        side.DiscardPile.Add(card);
    }

    void RecallGoalkeeper(int team)
    {
        var side = match.Teams[team];
        if (side.Goalkeeper < 0)
            return;
        side.AddToHand(side.Goalkeeper);
        side.Cards[side.Goalkeeper] = default;
        side.Goalkeeper = -1;
    }

    /// <summary>How long the client shows each event, so that nobody's answer time runs out while he watches.</summary>
    static class Seconds
    {
        public const int PossessionFlip = 8;
        public const int Attack = 16;
        public const int Goal = 8;
        public const int Strike = 4;
        public const int Banner = 3;
        public const int Other = 1;
    }
}
