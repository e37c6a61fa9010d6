namespace Fieldmark.Client.Core.Secrets;

/// <summary>A place on this device where one key can lie that only this user gets at.</summary>
public interface IKeyStore
{
    const int KeySize = 32;

    /// <summary>Stands before everything that was encrypted with its key.</summary>
    string Name { get; }

    /// <summary>The file that a game holds while it looks for a key here and makes one. It lies where no other user can hold it.</summary>
    string Lock { get; }

    /// <summary>The key, or null when none was ever put there. Fails when the place can't be reached.</summary>
    byte[]? Read();

    void Write(byte[] key);
}
