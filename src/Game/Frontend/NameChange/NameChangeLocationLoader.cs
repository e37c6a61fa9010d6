/*
 * Joins the name being written, the player's profile and the sending flag into a new model when
 * one of them changes; the model's callbacks write back to these sources. Confirm sends a changed
 * name and leaves when the answer comes, while an unchanged one leaves at once. BeforeLoad watches
 * the tutorial separately and gives a new player a random name.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Fieldmark.Client.Core.Tables;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Navigation;
using Fieldmark.Client.Navigation.Loaders;
using Fieldmark.Client.Network;
using Fieldmark.Client.PlayerState.Account;
using Fieldmark.Client.PlayerState.Tutorial;

namespace Fieldmark.Game.Frontend.NameChange;

/// <summary>Keeps the name while it is written, and sends it. New players are given one to begin with.</summary>
public sealed class NameChangeLocationLoader : BaseScreenLocationLoader<NameChangePopupViewModel, NameChangePopupModel>
{
    /// <summary>A refusal takes this popup's place for a while. The address keeps the name, so that it can be mended.</summary>
    const string RefusedName = "refusedName";

    /// <summary>
    /// Null means that nothing has been edited, and ModelOf then shows the name from the profile.
    /// </summary>
    readonly ReactiveProperty<string?> _displayName = new(null);
    readonly ReactiveProperty<bool> _isSending = new(false);
    /// <summary>
    /// Each holds one subscription; assigning another disposes the one before.
    /// </summary>
    readonly SerialDisposable _tutorial = new(), _sending = new();
    IProfileService _profile = null!;
    IFtueService _ftue = null!;
    IValueTrackerService _valueTrackers = null!;
    IFtueAnalyticsDataService _ftueAnalyticsData = null!;
    bool _isFtuePopup;

    void Initialise(
        IProfileService profile, IFtueService ftue, IValueTrackerService valueTrackers, IFtueAnalyticsDataService ftueAnalyticsData) =>
        (_profile, _ftue, _valueTrackers, _ftueAnalyticsData) = (profile, ftue, valueTrackers, ftueAnalyticsData);

    /// <summary>
    /// Only starts the subscription and doesn't wait for it. If the stage is complete already, the
    /// filter lets nothing through and no name is sent.
    /// </summary>
    protected override Task BeforeLoad(Parameters? parameters)
    {
        // Once, whatever else changes: every further name would be sent over the one that the player is writing.
        _tutorial.Disposable = _ftue.FtueStagesCompleted
            .CombineLatest(_profile.PlayerProfile, static (stages, player) =>
                (IsComplete: stages.Contains(FtueStages.UnlockedNameChangePopup), player.Locked))
            .Where(static state => !state.IsComplete).Take(1)
            .Subscribe(state =>
            {
                // A locked name can't be changed, so the step is counted as done in the tracker
                // and no random name is sent.
                if (state.Locked)
                    _valueTrackers.ChangeValue("nameChangeComplete", 1);
                else
                {
                    // This field isn't observed; ModelOf reads it when it builds a model. It is
                    // set before the name is sent, so that a model built because of the new name
                    // carries it.
                    _isFtuePopup = true;
                    _profile.SetDisplayName(GetRandomName()).Subscribe();
                }
            });
        return Task.CompletedTask;
    }

    protected override Task<IObservable<NameChangePopupModel>?> CreateModel(Parameters? parameters)
    {
        // Null on a usual opening. After a refusal it is the refused name, which then takes
        // precedence over the profile's.
        _displayName.Value = parameters?.GetParam<string>(RefusedName);
        return AtOnce(_displayName.CombineLatest(
            _profile.PlayerProfile.DistinctUntilChanged(), _isSending,
            (edited, player, isSending) => ModelOf(edited, player, isSending, parameters)));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // After this a late answer to a sent name no longer calls Leave.
        _tutorial.Dispose();
        _sending.Dispose();
    }

    /// <summary>
    /// The callbacks keep the player of this model, so Confirm compares with the name that was
    /// current when the model was built.
    /// </summary>
    NameChangePopupModel ModelOf(string? edited, PlayerProfile player, bool isSending, Parameters? parameters) => new(
        new(player)
        {
            Name = edited ?? player.DisplayName, Locked = player.Locked, OnNameEditSubmitted = name => _displayName.Value = name,
        },
        _isFtuePopup,
        player.Locked,
        () => Confirm(player, parameters),
        () => _displayName.Value = GetRandomName(),
        Finish)
    {
        IsSending = isSending,
    };

    void Confirm(PlayerProfile player, Parameters? parameters)
    {
        // Nothing was written, or the player came back to the present name, so there is nothing to
        // send.
        if (_displayName.Value is not { } edited || edited == player.DisplayName)
        {
            Leave();
            return;
        }
        // Stored before sending, so the name is already there when a refusal comes. CreateModel
        // reads it back.
        parameters?.Set(RefusedName, edited);
        _isSending.Value = true;
        _sending.Disposable = _profile.SetDisplayName(edited).DoOnAll(() => _isSending.Value = false).Subscribe(_ => Leave());
    }

    void Leave()
    {
        Finish();
        Close();
    }

    /// <summary>
    /// Also serves as OnCloseClicked. It doesn't close the popup itself, since the view's close
    /// buttons navigate on their own; Leave adds the Close that confirming needs.
    /// </summary>
    void Finish()
    {
        _ftueAnalyticsData.ViewedConfirmName = true;
        _displayName.Value = null;
    }

    string GetRandomName() => RandomizedTeamNameDefinition.Default.GetRandomName(Random.Shared);
}
