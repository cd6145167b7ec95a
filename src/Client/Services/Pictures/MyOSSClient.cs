using System.Collections.Concurrent;
using Common;

namespace Client;

/// <summary>
/// Sends requests to the image store and delivers the results on the main thread, one per frame, because decoding an image takes a while.
/// </summary>
sealed class MyOSSClient
{
    /// <param name="Success">The error message, or null on success.</param>
    readonly record struct OSSState(string? Success, byte[]? Obj, Action<string?, byte[]?> Callback);

    readonly ConcurrentQueue<OSSState> myStateQueue = new();
    readonly IImageStore store;

    /// <param name="endPoint">The cloud storage endpoint, or "" if the game server stores the images.</param>
    public MyOSSClient(string endPoint, string bucket, string akId, string ak, string stoken)
    {
        store = endPoint == "" ? new ServerImageStore() : new CloudImageStore(endPoint, bucket, akId, ak, stoken);
        LogUtils.Info("MyOSSClient Init:" + akId);
    }

    public void SwitchCredentials(string akId, string ak, string stoken)
    {
        store.SwitchCredentials(akId, ak, stoken);
        LogUtils.Info("MyOSSClient SwitchCredentials:" + akId);
    }

    public void GetObjectAsync(string key, string process, Action<string?, byte[]?> callback)
    {
        LogUtils.Info("MyOSSClient GetObjectAsync key:" + key + " process:" + process);
        RunInBackground(async () => await store.Get(key, process), callback);
    }

    public void PutObjectAsync(string key, Stream stream, Action<string?, byte[]?> callback)
    {
        LogUtils.Info("MyOSSClient PutObjectAsync:" + key);
        RunInBackground(async () => { await store.Put(key, stream); return null; }, callback);
    }

    public void DeleteObject(string key, Action<string?, byte[]?> callback)
    {
        LogUtils.Info("MyOSSClient DeleteObject:" + key);
        RunInBackground(async () => { await store.Delete(key); return null; }, callback);
    }

    public void Update()
    {
        if (myStateQueue.TryDequeue(out var state)) state.Callback(state.Success, state.Obj);
    }

    async void RunInBackground(Func<Task<byte[]?>> work, Action<string?, byte[]?> callback)
    {
        try
        {
            myStateQueue.Enqueue(new(null, await work(), callback));
        }
        catch (Exception error)
        {
            myStateQueue.Enqueue(new(error.Message, null, callback));
        }
    }
}
