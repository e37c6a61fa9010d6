/*
 * Keeps the latest cosmetics from the frontend service in a subject, and reads and changes the
 * marks for new ones in the local game data. Both sources stay separate: equipping goes to the
 * backend, while registering, viewing and equipping change the marks on the device. One
 * cancellation token ends the subscription to the frontend service and any equip call still
 * running.
 */
using System.Reactive.Linq;
using System.Reactive.Subjects;
using Fieldmark.Client.Core.Utilities;
using Fieldmark.Client.Errors;
using Fieldmark.Client.Network.Api;
using Fieldmark.Client.PlayerState.Saved;

namespace Fieldmark.Client.PlayerState.Cosmetics;

/// <summary>Joins what the backend knows of the player's cosmetics with the marks that this device keeps for new ones.</summary>
public sealed class CosmeticsService : ICosmeticsService, IDisposable
{
    readonly BehaviorSubject<CosmeticsData?> _cosmetics = new(null);
    readonly CancellationTokenSource _end = new();
    ICosmeticsApi _cosmeticsApi = null!;
    IErrorService _errorService = null!;
    ILocalGameDataService _localGameData = null!;

    void Initialise(
        IFrontendService frontendService, ICosmeticsApi cosmeticsApi, IErrorService errorService, ILocalGameDataService localGameData)
    {
        (_cosmeticsApi, _errorService, _localGameData) = (cosmeticsApi, errorService, localGameData);
        // Nulls are dropped, so the subject goes from null to real data once and doesn't fall
        // back.
        frontendService.OnCosmeticsChanged.Where(cosmetics => cosmetics != null).Subscribe(_cosmetics.OnNext, _end.Token);
    }

    public IObservable<CosmeticsData?> Cosmetics => _cosmetics;

    public IObservable<string?> SelectedCardBackId => _cosmetics.Select(cosmetics => cosmetics?.Equipped(CosmeticType.CardBack));

    // The record changes in place, so its marks are copied before they are compared.
    public IObservable<ILookup<CosmeticType, string>> NewCosmetics => _localGameData.OnChanged
        .Select(record => (record?.NewCosmetics ?? []).SelectMany(marks => marks.Value.Select(id => (Type: marks.Key, Id: id))).ToArray())
        .DistinctUntilChanged(new ArrayContentsComparer<(CosmeticType Type, string Id)>())
        .Select(marks => marks.ToLookup(mark => mark.Type, mark => mark.Id));

    public void RegisterCosmeticAsNew(CosmeticType type, string cosmeticId) => _localGameData.AddNewCosmetic(type, cosmeticId);

    public void EquipCosmetic(string cosmeticId)
    {
        // The call runs on its own; the mark below is removed without waiting for the answer, and
        // stays removed if the call fails.
        _cosmeticsApi.EquipCosmetic(cosmeticId).UseErrorService(_errorService, retry: false).Subscribe(_end.Token);
        // CosmeticState is a struct, so a failed search yields a default value and not null. Its
        // null Id is what tells that the item isn't owned. The search is needed for the type,
        // under which the marks are stored.
        if (_cosmetics.Value?.States.FirstOrDefault(state => state.Id == cosmeticId) is { Id: not null } owned)
            _localGameData.RemoveNewCosmetic(owned.Type, cosmeticId);
    }

    public void ViewCosmeticsOfType(CosmeticType type) => _localGameData.ClearNewCosmetics(type);

    /// <summary>
    /// Cancelling ends the subscriptions but doesn't complete the subject, so its subscribers get
    /// no completion.
    /// </summary>
    public void Dispose() => _end.Cancel();
}
