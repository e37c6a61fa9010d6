using Fieldmark.Client.PlayerState.Store;

namespace Fieldmark.Game.Store.Payment;

/// <summary>Proof that an account has paid for a product.</summary>
/// <param name="Payload">For the backend, which alone can read it.</param>
public sealed record PlatformReceipt(string Account, PlatformProduct Product, string Payload);
