using System.Text.RegularExpressions;
using Common;

namespace Client;

/// <summary>
/// Stores images on the game's own server, if it has no image store in the cloud. Access needs no token, because the server knows the
/// player. The client resizes the images, because the server returns them unchanged.
/// </summary>
sealed partial class ServerImageStore : IImageStore
{
    public void SwitchCredentials(string accessKeyId, string accessKeySecret, string securityToken) { }

    public async Task<byte[]> Get(string key, string process)
    {
        var response = await SendRequest(ReqType.PICTURE_LOAD, new StringRequest { Val = key }) as PictureResponse;
        var file = response?.File ?? throw new InvalidDataException("The server returned no image.");
        var size = ResizeRegex().Match(process);
        if (!size.Success) return file;
        var (width, height) = (int.Parse(size.Groups[1].Value), int.Parse(size.Groups[2].Value));
        return RemoteImageManager.Decode(file, key).CreateResized(width, height).ToPng();
    }

    public Task Put(string key, Stream image)
    {
        using var file = new MemoryStream();
        image.CopyTo(file);
        return SendRequest(ReqType.PICTURE_SAVE, new PictureSaveRequest { Name = key, File = file.ToArray() });
    }

    public Task Delete(string key) => SendRequest(ReqType.PICTURE_DELETE, new StringRequest { Val = key });

    static Task<ResponseData?> SendRequest(int request, RequestData data)
    {
        var completion = new TaskCompletionSource<ResponseData?>();
        GameNetUtils.PlayerRPC(request, data, (reply, errCode) =>
        {
            if (errCode == 0) completion.SetResult(reply as ResponseData);
            else completion.SetException(new IOException(LanguageManager.Instance.GetErrText(errCode)));
        }, inBackground: true);
        return completion.Task;
    }

    [GeneratedRegex("^image/resize,m_fixed,w_([0-9]{1,3}),h_([0-9]{1,3})$")]
    private static partial Regex ResizeRegex();
}
