using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;

namespace Fieldmark.Game.Tests.LiveAssets;

/// <summary>Serves live files over HTTP, and does so as badly as the test wants.</summary>
sealed class FileServer : IDisposable
{
    readonly HttpListener _listener;
    readonly ConcurrentDictionary<string, ServedFile> _files = new();
    readonly ConcurrentQueue<string> _requests = new();

    public FileServer()
    {
        // Below those that the system hands out: one that it has just called free may be somebody else's by now.
        for (var port = Random.Shared.Next(10_000, 19_000); ; port++)
        {
            Url = $"http://127.0.0.1:{port}";
            _listener = new() { Prefixes = { Url + "/" } };
            try
            {
                _listener.Start();
                break;
            }
            catch (HttpListenerException) when (port < 20_000)
            {
                _listener.Close();
            }
        }
        Task.Run(Serve);
    }

    public string Url { get; }

    /// <summary>What was asked for, in order, without the list itself.</summary>
    public IEnumerable<string> Requests => _requests;

    /// <summary>Decides what happens to a request for a file instead of sending it; false sends it.</summary>
    public Func<string, HttpListenerResponse, bool>? Fault { get; set; }

    /// <summary>Overrides the list of files.</summary>
    public string? Manifest { get; set; }

    public void Add(string name, byte[] content, bool required = false, string? etag = null) =>
        _files[name] = new(content, etag ?? $"\"{Convert.ToHexString(SHA256.HashData(content))[..8]}\"", required);

    public void Add(string name, string text, bool required = false) => Add(name, Encoding.UTF8.GetBytes(text), required);

    public string TagOf(string name) => _files[name].Etag;

    public void Remove(string name) => _files.TryRemove(name, out _);

    public void Dispose() => _listener.Close();

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext call;
            try
            {
                call = await _listener.GetContextAsync();
            }
            catch (Exception) when (!_listener.IsListening)
            {
                return;
            }
            _ = Task.Run(() => Answer(call));
        }
    }

    void Answer(HttpListenerContext call)
    {
        var name = Uri.UnescapeDataString(call.Request.Url!.AbsolutePath)["/LiveAssets/".Length..];
        var response = call.Response;
        try
        {
            if (name == "Manifest.json")
            {
                response.Close(Encoding.UTF8.GetBytes(Manifest ?? JsonConvert.SerializeObject(new
                {
                    FileEntries = _files.ToDictionary(file => file.Key, file =>
                        new { file.Value.Etag, file.Value.Required, size = file.Value.Content.Length }),
                })), false);
                return;
            }
            _requests.Enqueue(name);
            if (Fault?.Invoke(name, response) == true)
                return;
            if (!_files.TryGetValue(name, out var file))
                response.StatusCode = 404;
            else if (call.Request.Headers["If-Match"] is { } wanted && wanted != file.Etag)
                response.StatusCode = 412;
            else
            {
                response.Headers["ETag"] = file.Etag;
                response.Close(file.Content, false);
                return;
            }
            response.Close();
        }
        catch (HttpListenerException)
        {
            // The game has gone.
        }
    }

    sealed record ServedFile(byte[] Content, string Etag, bool Required);
}
