using Fieldmark.Backend.World;

namespace Fieldmark.Backend.Match;

/// <summary>What the rules say to an action.</summary>
public enum Verdict
{
    Accepted,
    StaleInput,
    IllegalAction,
    MatchOver,
}

/// <summary>What an input led to: the new state, and the documents to show one after another on the way there.</summary>
public sealed record MatchChange(MatchState State, IReadOnlyList<DocumentObject> Documents, Verdict Verdict = Verdict.Accepted);

/// <summary>The rules of the game as a pure function: a state and an input give a new state; the old one stays as it was.</summary>
public static class MatchRules
{
    public const int DeckSize = Starter.DeckSize;

    /// <summary>The goalkeeper is the first card of every deck.</summary>
    public const int Goalkeeper = 0;

    public const int FieldHalfLength = 1;
    public const int Turns = 12;
    public const int TurnsOfExtraTime = 4;
    public const int GoalLimit = 3;
    public const int StrikeLimit = 3;
    public const int HandLimit = 5;
    public const int OpeningEnergy = 4;

    public const int EnergyPerTurn = 3;
    public const int MostEnergy = 10;
    public const int AnswerSeconds = 60;

    /// <summary>For whoever let his time run out against a person, until he moves again: he may be gone, and the other one waits.</summary>
    public const int OverdueAnswerSeconds = 30;

    /// <summary>Losing a defence by this much is a foul.</summary>
    public const int FoulMargin = 7;

    /// <summary>Deals the opening hands.</summary>
    public static MatchChange Begin(MatchSetup setup)
    {
        var match = new MatchState { Setup = setup, Random = setup.Seed, Teams = [Deal(setup.Teams[0]), Deal(setup.Teams[1])] };
        var referee = new Referee(match, 0);
        referee.Begin();
        return referee.Change;
    }

    /// <summary>Everybody who plays is there, so the client may show the match.</summary>
    public static MatchChange FinishSetup(MatchState state)
    {
        var referee = new Referee(state.Clone(), 0);
        referee.FinishSetup();
        return referee.Change;
    }

    /// <summary>Starts play. Separate from <see cref="FinishSetup"/>, because the client hides the first second after it.</summary>
    public static MatchChange KickOff(MatchState state, long now)
    {
        if (state.Period is not null || state.Result is not null)
            return new(state, [], Verdict.IllegalAction);
        var referee = new Referee(state.Clone(), now);
        referee.KickOff();
        return referee.Change;
    }

    /// <summary>Leads a match that is under way back to its kick-off. Whatever it shows from there on is new.</summary>
    public static MatchChange BeginAnew(MatchState state, long now)
    {
        var begun = Begin(state.Setup).State;
        begun.LastId = state.LastId;
        return KickOff(begun, now);
    }

    /// <summary>Carries out a player's action. A concession needs no request; everything else answers the open one.</summary>
    public static MatchChange Act(MatchState state, int team, string? requestId, MatchAction action, long now)
    {
        if (state.Result is not null)
            return new(state, [], Verdict.MatchOver);
        if (action is not Concede && (requestId is null || state.Request is not { } request || request.Team != team
            || (request.Id != requestId && request.EarlierIds?.Contains(requestId) != true)))
            return new(state, [], Verdict.StaleInput);
        var referee = new Referee(state.Clone(), now);
        return referee.Act(team, action) ? referee.Change : new(state, [], Verdict.IllegalAction);
    }

    /// <summary>
    /// Carries out an action for somebody who only tries it: this very match goes on, and nothing is drawn up to be shown. The action
    /// has to be legal.
    /// </summary>
    public static void Rehearse(MatchState match, MatchAction action) =>
        new Referee(match, 0, isRehearsal: true).Act(match.Request!.Team, action);

    /// <summary>The player of the open request let his time run out.</summary>
    public static MatchChange TimeOut(MatchState state, long now)
    {
        if (state.Request is null)
            return new(state, [], Verdict.StaleInput);
        var referee = new Referee(state.Clone(), now);
        referee.TimeOut();
        return referee.Change;
    }

    /// <summary>Asks the player of the open request anew, with all his time or until another moment.</summary>
    public static MatchChange AskAgain(MatchState state, long now, long? deadline = null)
    {
        if (state.Request is null)
            return new(state, [], Verdict.StaleInput);
        var referee = new Referee(state.Clone(), now);
        referee.AskAgain(deadline);
        return referee.Change;
    }

    static TeamState Deal(TeamSetup team) => new()
    {
        Deck = [.. Enumerable.Range(1, team.Cards.Count - 1)],
        Hand = [Goalkeeper],
        Cards = new CardState[team.Cards.Count],
    };
}
