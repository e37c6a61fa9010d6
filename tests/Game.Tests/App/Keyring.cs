using System.Security.Cryptography;
using Autofac;
using Fieldmark.Client.Core.Secrets;

namespace Fieldmark.Game.Tests.App;

/// <summary>A machine's keyring that the test can lock.</summary>
public sealed class Keyring : IKeyStore
{
    public enum Answer
    {
        Key,
        Refusal,

        /// <summary>As after a prompt that was dismissed.</summary>
        Nothing,
    }

    byte[]? _key;

    public Answer Answers { get; set; }

    public string Name => "keyring";

    /// <summary>No second game knows this keyring, so there is nothing to hold.</summary>
    public string Lock => "/nowhere/keyring.lock";

    public byte[]? Read() => Answers switch
    {
        Answer.Key => _key,
        Answer.Refusal => throw new CryptographicException("The keyring is locked."),
        _ => null,
    };

    public void Write(byte[] key) => _key = key;

    public void Register(ContainerBuilder services) => services.RegisterInstance<IKeyStore>(this);
}
