using Aliyun.OSS;
using Aliyun.OSS.Common.Authentication;
using Common;

namespace Client;

/// <summary>Stores images in the cloud. They can only be loaded through signed links, so they aren't public.</summary>
sealed class CloudImageStore(string endPoint, string bucket, string accessKeyId, string accessKeySecret, string securityToken) : IImageStore
{
    /// <summary>The files come from other players, so a download stops when it exceeds the maximum size of an image.</summary>
    static readonly HttpClient httpClient = new() { MaxResponseContentBufferSize = Const.IMAGE_MAX_SIZE };

    readonly OssClient client = new(endPoint, accessKeyId, accessKeySecret, securityToken);

    public void SwitchCredentials(string accessKeyId, string accessKeySecret, string securityToken) =>
        client.SwitchCredentials(new DefaultCredentials(accessKeyId, accessKeySecret, securityToken));

    public Task<byte[]> Get(string key, string process)
    {
        var request = new GeneratePresignedUriRequest(bucket, key, SignHttpMethod.Get);
        if (process != "") request.Process = process;
        return httpClient.GetByteArrayAsync(client.GeneratePresignedUri(request));
    }

    public Task Put(string key, Stream image) =>
        Task.Factory.FromAsync(client.BeginPutObject(bucket, key, image, null, null), client.EndPutObject);

    public Task Delete(string key) => Task.Run(() => client.DeleteObject(bucket, key));
}
