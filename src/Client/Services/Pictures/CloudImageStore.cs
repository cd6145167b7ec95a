using Aliyun.OSS;
using Aliyun.OSS.Common.Authentication;
using Common;

namespace Client;

/// <summary>An image store in a cloud. It hands out pictures through links that bear a signature, so nobody else may see them.</summary>
sealed class CloudImageStore(string endPoint, string bucket, string akId, string ak, string stoken) : IImageStore
{
    /// <summary>Other players' files: what is larger than a picture may be isn't loaded to its end.</summary>
    static readonly HttpClient web = new() { MaxResponseContentBufferSize = Const.IMAGE_MAX_SIZE };

    readonly OssClient client = new(endPoint, akId, ak, stoken);

    public void SwitchCredentials(string akId, string ak, string stoken) =>
        client.SwitchCredentials(new DefaultCredentials(akId, ak, stoken));

    public Task<byte[]> Get(string key, string process)
    {
        var request = new GeneratePresignedUriRequest(bucket, key, SignHttpMethod.Get);
        if (process != "") request.Process = process;
        return web.GetByteArrayAsync(client.GeneratePresignedUri(request));
    }

    public Task Put(string key, Stream picture) =>
        Task.Factory.FromAsync(client.BeginPutObject(bucket, key, picture, null, null), client.EndPutObject);

    public Task Delete(string key) => Task.Run(() => client.DeleteObject(bucket, key));
}
