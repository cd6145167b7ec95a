/*
 * Changes the player's stored profile on the server and mirrors each accepted change in the local
 * record. Most operations use Operation.Do: on result code 0 it applies the change to
 * MeManager.MainPlayer and then calls the callback, so callers see the updated record. On any
 * other code the record stays as it was, and the player sees the error unless an error callback
 * was given. The image store credentials and the feedback take other paths, because they change
 * nothing locally.
 */
using Common;

namespace Client;

/// <summary>Requests a new name. The local record changes once the server has accepted it.</summary>
public static class OperPlayerChangeName
{
    public static void DoOperation(
        string name, Action<ResponseData?, int>? callback = null, Action<ResponseData?, int>? errorCallback = null) =>
        Operation.Do(nameof(OperPlayerChangeName), ReqType.PLAYER_CHANGE_NAME, new PlayerChangeNameRequest { Name = name }, callback,
            _ => MeManager.MainPlayer?.Name = name, errorCallback);
}

public static class OperPlayerChangeIcon
{
    /// <summary>
    /// Has no error callback, so a refusal is shown to the player and the callback doesn't run.
    /// </summary>
    public static void DoOperation(string icon, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerChangeIcon), ReqType.PLAYER_CHANGE_ICON, new PlayerChangeIconRequest { IconName = icon }, callback,
            _ => MeManager.MainPlayer!.Icon = icon);
}

public static class OperPlayerChangeGender
{
    public static void DoOperation(
        GenderType gender, Action<ResponseData?, int>? callback = null, Action<ResponseData?, int>? errorCallback = null) =>
        Operation.Do(nameof(OperPlayerChangeGender), ReqType.PLAYER_CHANGE_GENDER,
            new PlayerChangeGenderRequest { Gender = gender }, callback,
            _ => MeManager.MainPlayer!.Gender = gender, errorCallback, $"{nameof(OperPlayerChangeGender)} {gender}");
}

/// <summary>Selects one of the player's own images as the spray.</summary>
public static class OperPlayerChangeSpray
{
    /// <summary>
    /// The request carries only the index, so the image must already be among the player's images.
    /// </summary>
    public static void DoOperation(int index, Action<ResponseData?, int>? callback = null) =>
        Operation.Do(nameof(OperPlayerChangeSpray), ReqType.PLAYER_CHANGE_SPRAY, new IntRequest { Val = index }, callback,
            _ => MeManager.MainPlayer!.SprayIndex = index);
}

/// <summary>Registers an image whose file is already in the image store.</summary>
public static class OperPlayerUploadImage
{
    /// <summary>
    /// The image is recorded from the reply and not from the arguments, because its index comes
    /// from the server. The log calls this operation OperPlayerUploadSpray, so search for that
    /// name.
    /// </summary>
    public static void DoOperation(
        string fileName, ImageType imageType, List<int> colors,
        Action<PlayerUploadImageResponse?, int>? callback = null, Action? failedCallback = null) =>
        Operation.Do("OperPlayerUploadSpray", ReqType.PLAYER_UPLOAD_IMAGE,
            new PlayerUploadImageRequest { FileName = fileName, ImageType = imageType, Colors = colors }, callback,
            reply => AddImage(MeManager.MainPlayer!, reply!.ImageInfo!), failedCallback.WithoutReply(),
            $"OperPlayerUploadSpray fileName:{fileName}");

    /// <summary>
    /// Stores the image under the index from the server, replacing any entry there. An image with
    /// index 7 sets ImageMaxIndex to 7 and fills ImageURLDict[7].
    /// </summary>
    static void AddImage(Player player, ImageInfo image)
    {
        player.ImageMaxIndex = image.Index;
        player.ImageURLDict[image.Index] = image;
    }
}

/// <summary>Changes the colours of one of the player's own images.</summary>
public static class OperPlayerEditImage
{
    /// <summary>
    /// Appears in the log as OperPlayerEditSpray. A null failedCallback stays null in WithoutReply,
    /// so the player is then shown the error.
    /// </summary>
    public static void DoOperation(
        int index, List<int> colors, Action<ResponseData?, int>? callback = null, Action? failedCallback = null) =>
        Operation.Do("OperPlayerEditSpray", ReqType.PLAYER_EDIT_IMAGE,
            new PlayerEditImageRequest { Index = index, Colors = colors }, callback,
            _ => MeManager.MainPlayer!.EditImage(index, colors), failedCallback.WithoutReply(), $"OperPlayerEditSpray index:{index}");
}

public static class OperPlayerDeleteImage
{
    public static void DoOperation(int index, Action<ResponseData?, int>? callback = null, Action? failedCallback = null) =>
        Operation.Do(nameof(OperPlayerDeleteImage), ReqType.PLAYER_DELETE_IMAGE, new IntRequest { Val = index }, callback,
            _ => MeManager.MainPlayer!.RemoveImage(index), failedCallback.WithoutReply());
}

/// <summary>Requests temporary credentials for the image store. They are passed only to the caller and never logged.</summary>
public static class OperPlayerGetOSSToken
{
    /// <summary>
    /// Calls PlayerRPC directly and not through Operation. The failure callback is required,
    /// because no error is shown here.
    /// </summary>
    public static void DoOperation(Action<OSSTokenResponse>? callback, Action<ResponseData?, int> failedCallback) =>
        GameNetUtils.PlayerRPC(ReqType.PLAYER_GET_OSS_TOKEN, new RequestData(), (data, errCode) =>
        {
            LogUtils.Info($"{nameof(OperPlayerGetOSSToken)} response, {errCode}");
            // The cast throws if the reply has another type, whereas Operation would pass null to
            // the callback.
            if (errCode == 0) callback?.Invoke((OSSTokenResponse)data!);
            else failedCallback(data as ResponseData, errCode);
        });
}

public static class OperPlayerFeedback
{
    /// <summary>
    /// Uses Send, so the callback gets every result code and must check it; no error is shown here.
    /// </summary>
    public static void DoOperation(int option, string feedback, Action<ResponseData?, int>? callback = null) =>
        Operation.Send(nameof(OperPlayerFeedback), ReqType.PLAYER_FEEDBACK,
            new DCFeedbackReq { Option = option, Feedback = feedback }, callback);
}
