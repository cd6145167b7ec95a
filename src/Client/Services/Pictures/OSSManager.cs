using System.Globalization;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Loads, stores and deletes players' images. The image store requires a token that expires. Requests wait in a queue until the player
/// server has provided one.
/// </summary>
public sealed class OSSManager
{
    /// <param name="FailedCallback">Called if no token is available.</param>
    sealed record TokenQuery(Action SuccessCallback, Action? FailedCallback);

    /// <summary>Time limit for a token request. If its reply were lost, all later requests would wait forever.</summary>
    const int TokenTimeoutSeconds = 10;

    readonly Queue<TokenQuery> myQueryList = [];
    MyOSSClient? myClient;
    DateTimeOffset? expirationTime;

    /// <summary>The server that the client and its token belong to.</summary>
    ServerConfig? tokenServer;

    /// <summary>The request that waits for a token from the player server.</summary>
    TokenQuery? pendingQuery;
    long querySentAt;

    static TimeProvider Time => Host.Current.Time;

    public void Update()
    {
        myClient?.Update();
        if (pendingQuery != null && Time.GetElapsedTime(querySentAt).TotalSeconds > TokenTimeoutSeconds) FailQuery(pendingQuery);
    }

    /// <param name="width">The width to scale the image to. If width or height is 0, the image keeps its original size.</param>
    /// <param name="callback">Not called if the image can't be loaded.</param>
    public void DownloadImage(string key, int width, int height, Action<Texture> callback)
    {
        LogUtils.Info($"OSSManager Download fileName:{key}, width:{width}, height:{height}...");
        var process = width > 0 && height > 0 ? $"image/resize,m_fixed,w_{width},h_{height}" : "";
        GetToken(() => myClient!.GetObjectAsync(key, process, (error, file) =>
        {
            LogUtils.Info("OSSManager Download Response:" + error);
            // Ignore errors, because old chat messages may refer to profile pictures that have been deleted.
            if (!string.IsNullOrEmpty(error)) return;
            try
            {
                LogUtils.Info($"OSSManager Image Length:{file!.Length}");
                callback(RemoteImageManager.Decode(file, key));
            }
            catch (Exception exception)
            {
                LogUtils.Error($"OSSManager Download Failed:{key}: {exception.Message}");
            }
        }), null);
    }

    public void UploadImage(string key, byte[] bytes, Action successCallback, Action? failedCallback)
    {
        LogUtils.Info($"OSSManager Upload fileName:{key}...");
        GetToken(() => myClient!.PutObjectAsync(key, new MemoryStream(bytes), (error, _) =>
        {
            LogUtils.Info("OSSManager Upload Response:" + error);
            if (string.IsNullOrEmpty(error)) successCallback();
            else failedCallback?.Invoke();
        }), failedCallback);
    }

    /// <param name="successCallback">Not called if the image can't be deleted.</param>
    public void DeleteImage(string key, Action successCallback)
    {
        LogUtils.Info($"OSS Delete fileName:{key}...");
        GetToken(() => myClient!.DeleteObject(key, (error, _) =>
        {
            if (string.IsNullOrEmpty(error)) successCallback();
            else LogUtils.Error($"OSS Delete Failed:{key}: {error}");
        }), null);
    }

    // ---- the access token

    public void GetToken(Action successCallback, Action? failedCallback)
    {
        myQueryList.Enqueue(new(successCallback, failedCallback));
        if (pendingQuery == null) TryDequeue();
    }

    /// <summary>Runs the waiting requests as long as the token is valid, otherwise requests a new one.</summary>
    void TryDequeue()
    {
        while (pendingQuery == null && myQueryList.TryDequeue(out var query))
        {
            var isTokenValid = tokenServer == ChannelManager.Instance.CurrentServer && Time.GetUtcNow() < expirationTime;
            if (isTokenValid) SafeInvoke.Run(query.SuccessCallback);
            else ProsessTokenQuery(query);
        }
    }

    void ProsessTokenQuery(TokenQuery query)
    {
        LogUtils.Info("GetTokenFromRemote...");
        (pendingQuery, querySentAt) = (query, Time.GetTimestamp());
        OperPlayerGetOSSToken.DoOperation(token =>
        {
            if (pendingQuery != query) return;
            ApplyToken(token);
            pendingQuery = null;
            SafeInvoke.Run(query.SuccessCallback);
            TryDequeue();
        }, (_, _) => FailQuery(query));
    }

    void ApplyToken(OSSTokenResponse token)
    {
        expirationTime = DateTimeOffset.Parse(token.Expiration, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
        LogUtils.Info($"GetTokenFromRemote Success, expiration:{expirationTime}");
        var server = ChannelManager.Instance.CurrentServer;
        if (myClient != null && server == tokenServer)
            myClient.SwitchCredentials(token.AccessKeyId, token.AccessSecretKey, token.SecretToken);
        else myClient = new(server.uploadURL, server.bucket, token.AccessKeyId, token.AccessSecretKey, token.SecretToken);
        tokenServer = server;
    }

    void FailQuery(TokenQuery query)
    {
        if (pendingQuery != query) return;
        LogUtils.Error("GetTokenFromRemote Failed");
        pendingQuery = null;
        if (query.FailedCallback is { } failed) SafeInvoke.Run(failed);
        TryDequeue();
    }
}
