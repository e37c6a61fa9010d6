namespace Fieldmark;

/// <summary>A folder that ends with the test.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("fieldmark-").FullName;

    public string this[string name] => System.IO.Path.Join(Path, name);

    public void Dispose()
    {
        for (var tries = 0; ; tries++)
            try
            {
                Directory.Delete(Path, recursive: true);
                return;
            }
            catch (IOException) when (tries < 200)
            {
                // Somebody is still writing a last file, such as a picture that was being drawn.
                Thread.Sleep(50);
            }
    }
}
