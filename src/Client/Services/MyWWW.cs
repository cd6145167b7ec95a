using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Loads a web address. After each failure it tries again in the next frame, until it succeeds or the maximum number of tries is reached.
/// </summary>
public sealed class MyWWW(string url, int retryTimes = int.MaxValue) : IDisposable
{
    const int TimeoutSeconds = 10;

    static readonly HttpClient client = new() { Timeout = TimeSpan.FromSeconds(TimeoutSeconds) };

    Task<byte[]>? request;

    public static int totalRetryTimes { get; private set; }
    public static event Action<MyWWW>? OnRetry;

    public string text => System.Text.Encoding.UTF8.GetString(bytes);
    public byte[] bytes => request is { IsCompletedSuccessfully: true } ? request.Result : [];
    public int bytesDownloaded => bytes.Length;

    /// <summary>The reason why the last try failed, or "" if it didn't.</summary>
    public string error
    {
        get
        {
            if (request is { IsCanceled: true }) return LanguageManager.Instance.GetText("NO_RESPONSE");
            return request?.Exception?.GetBaseException().Message ?? "";
        }
    }

    /// <summary>Starts loading and returns the routine, so that other routines can wait for it.</summary>
    public Routine WaitForLoaded() => WWWLoader.Loader.Run(Load());

    public void Dispose() => request = null;

    IEnumerator Load()
    {
        for (var tries = 1; ; tries++)
        {
            var currentRequest = Get();
            request = currentRequest;
            yield return Wait.Until(() => currentRequest.IsCompleted);
            if (currentRequest.IsCompletedSuccessfully) yield break;
            yield return null;
            if (tries >= retryTimes)
            {
                Loop.Log.Warning($"load www failed!!! url:{url}");
                yield break;
            }
            Loop.Log.Warning($"load www failed!!! try again:{url} error:{error}");
            totalRetryTimes++;
            OnRetry?.Invoke(this);
        }
    }

    async Task<byte[]> Get() => await client.GetByteArrayAsync(url);
}
