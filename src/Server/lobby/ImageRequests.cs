/*
 * Registers the handlers through which a player adds, edits, deletes and chooses pictures in his
 * own record; no image data passes through here. Upload, Edit and ChooseSpray check against Player
 * first and call Change once the request holds, so a refusal leaves the record untouched.
 */
using System.Text.RegularExpressions;
using Common;

namespace Server;

/// <summary>The pictures that a player has made: sprays and photos. Their files lie in the image store; here is what belongs to whom.</summary>
sealed partial class ImageRequests
{
    public ImageRequests(RequestTable<Session> requests)
    {
        requests.Add<PlayerUploadImageRequest>(ReqType.PLAYER_UPLOAD_IMAGE, Upload);
        requests.Add<PlayerEditImageRequest>(ReqType.PLAYER_EDIT_IMAGE, Edit);
        requests.Add<IntRequest>(ReqType.PLAYER_DELETE_IMAGE, Delete);
        requests.Add<IntRequest>(ReqType.PLAYER_CHANGE_SPRAY, ChooseSpray);

        // The pictures of this server lie in a folder, to which no credentials are needed.
        requests.Add(ReqType.PLAYER_GET_OSS_TOKEN, _ => ErrCode.SERVICE_NOT_EXIST);
    }

    static Reply Upload(Session me, PlayerUploadImageRequest request)
    {
        // An undefined type has to stop here, because the limit below treats whatever isn't a
        // spray as a photo.
        if (!FileName().IsMatch(request.FileName) || !Enum.IsDefined(request.ImageType)) return ErrCode.ERR_INVALID_DATA;
        var images = me.Player.ImageURLDict.Values;
        var most = request.ImageType == ImageType.Spray ? Const.MAX_SPRAY : Const.MAX_PHOTO;
        // Null entries count towards the total, but towards neither kind.
        if (images.Count >= Const.MAX_IMAGE || images.Count(image => image?.ImageType == request.ImageType) >= most)
            return ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;
        return new PlayerUploadImageResponse { ImageInfo = me.Change().AddImage(request.FileName, request.Colors, request.ImageType, true) };
    }

    static Reply Edit(Session me, PlayerEditImageRequest request)
    {
        if (!me.Player.ImageURLDict.ContainsKey(request.Index)) return ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;
        me.Change().EditImage(request.Index, request.Colors);
        return Reply.Done;
    }

    /// <summary>
    /// Remove is test and deletion in one, so Change is called even for an unknown index.
    /// </summary>
    static Reply Delete(Session me, IntRequest request) =>
        me.Change().ImageURLDict.Remove(request.Val) ? Reply.Done : ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;

    static Reply ChooseSpray(Session me, IntRequest request)
    {
        // An unknown index or a null entry yields null, which is refused just as a photo is.
        if (me.Player.ImageURLDict.GetValueOrDefault(request.Val)?.ImageType != ImageType.Spray) return ErrCode.PLAYER_COLLECTION_NOT_OWN;
        me.Change().SprayIndex = request.Val;
        return Reply.Done;
    }

    /// <summary>
    /// "remote_a-1.png" fits; "remote_.png" and "remote_a/b.png" don't.
    /// </summary>
    [GeneratedRegex(@"^remote_[A-Za-z0-9_-]{1,120}\.png$")]
    private static partial Regex FileName();
}
