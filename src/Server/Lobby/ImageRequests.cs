using System.Globalization;
using Common;

namespace Server;

/// <summary>Requests about the images that players have made (sprays and photos), and about their files.</summary>
sealed class ImageRequests
{
    readonly DataStore store;
    readonly PictureFolder files;
    readonly Action<Call, Func<Reply>> answer;
    readonly RateLimit<int> saveLimit = new(20, seconds: 60);

    /// <summary>
    /// Limits requests for unknown images. Image names are easy to guess, so a player who could try many would find photos that they were
    /// never shown.
    /// </summary>
    readonly RateLimit<int> wrongNameLimit = new(20, seconds: 60);

    /// <param name="answer">Completes a request once its files have been read or changed, and sends the reply.</param>
    public ImageRequests(RequestTable<Session> requests, DataStore store, PictureFolder files, Action<Call, Func<Reply>> answer)
    {
        (this.store, this.files, this.answer) = (store, files, answer);
        requests.Add<PlayerUploadImageRequest>(ReqType.PLAYER_UPLOAD_IMAGE, Upload);
        requests.Add<PlayerEditImageRequest>(ReqType.PLAYER_EDIT_IMAGE, Edit);
        requests.Add<IntRequest>(ReqType.PLAYER_DELETE_IMAGE, Delete);
        requests.Add<IntRequest>(ReqType.PLAYER_CHANGE_SPRAY, ChooseSpray);

        requests.Add(ReqType.PLAYER_GET_OSS_TOKEN, GiveToken);
        requests.Add<StringRequest>(ReqType.PICTURE_LOAD, Load);
        requests.Add<PictureSaveRequest>(ReqType.PICTURE_SAVE, Save);
        requests.Add<StringRequest>(ReqType.PICTURE_DELETE, DeleteFile);
    }

    static Reply Upload(Session me, PlayerUploadImageRequest request)
    {
        var isOwner = PictureName.GetOwnerId(request.FileName) == me.Id;
        if (!isOwner || PictureName.GetImageType(request.FileName) != request.ImageType) return ErrCode.ERR_INVALID_DATA;
        var images = me.Player.ImageURLDict.Values;
        var maxImages = request.ImageType == ImageType.Spray ? Const.MAX_SPRAY : Const.MAX_PHOTO;
        if (images.Count >= Const.MAX_IMAGE || images.Count(image => image?.ImageType == request.ImageType) >= maxImages)
            return ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;
        var image = me.EditPlayer().AddImage(request.FileName, request.Colors, request.ImageType, true);
        return new PlayerUploadImageResponse { ImageInfo = image };
    }

    /// <summary>Changes the colours of an image. It isn't an error if the image no longer exists.</summary>
    static Reply Edit(Session me, PlayerEditImageRequest request)
    {
        me.EditPlayer().EditImage(request.Index, request.Colors);
        return Reply.Done;
    }

    static Reply Delete(Session me, IntRequest request) =>
        me.EditPlayer().RemoveImage(request.Val) ? Reply.Done : ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;

    static Reply ChooseSpray(Session me, IntRequest request)
    {
        if (me.Player.ImageURLDict.GetValueOrDefault(request.Val)?.ImageType != ImageType.Spray) return ErrCode.PLAYER_COLLECTION_NOT_OWN;
        me.EditPlayer().SprayIndex = request.Val;
        return Reply.Done;
    }

    // ---- files

    /// <summary>Returns an empty access token, because logged-in players can use the files without one.</summary>
    static Reply GiveToken(Session me) => new OSSTokenResponse
    {
        AccessKeyId = $"{me.Id}", AccessSecretKey = "", SecretToken = "",
        Expiration = Host.Current.Time.GetUtcNow().AddHours(1).ToString("O", CultureInfo.InvariantCulture),
    };

    Reply Load(Session me, StringRequest request)
    {
        var owner = PictureName.GetOwnerId(request.Val);
        byte[]? file = null;
        return UseFiles(me, () => file = owner != null ? files.Load(request.Val) : null, () =>
        {
            // Check the limit only now, because the wrong names of earlier requests aren't counted before their files have been looked for.
            if (wrongNameLimit.IsReached(me.Id)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
            if (file != null) return new PictureResponse { File = file };
            if (!IsReferenced(request.Val, owner)) wrongNameLimit.Add(me.Id);
            return ErrCode.PLAYER_IMAGE_OUT_OF_RANGE;
        });
    }

    /// <summary>
    /// Whether a player's record or the chat still mentions an image. Clients may then request it even if its file is gone, so such
    /// requests don't count as guesses.
    /// </summary>
    bool IsReferenced(string name, int? owner)
    {
        var player = store.Accounts.Find(owner ?? 0)?.Player;
        if (player?.Icon == name) return true;
        if (player?.ImageURLDict.Values.Any(image => image!.FileName == name) == true) return true;
        return store.Channels.All.Any(channel => channel.Messages.Exists(message => message.Icon == name));
    }

    Reply Save(Session me, PictureSaveRequest request)
    {
        if (PictureName.GetOwnerId(request.Name) != me.Id) return ErrCode.ERR_INVALID_DATA;
        if (request.File is not { } file || !PictureFolder.Accepts(request.Name, file)) return ErrCode.ERR_INVALID_DATA;
        if (!saveLimit.TryAcquire(me.Id)) return ErrCode.PLAYER_MESSAGE_COOL_DOWN;
        HashSet<string> filesInUse = [me.Player.Icon, .. me.Player.ImageURLDict.Values.Select(image => image!.FileName)];
        return UseFiles(me, () =>
        {
            // Make room by deleting files that the player's record doesn't mention.
            files.DeleteUnused(me.Id, filesInUse);
            files.Save(request.Name, file);
        }, () => Reply.Done);
    }

    Reply DeleteFile(Session me, StringRequest request)
    {
        if (PictureName.GetOwnerId(request.Val) != me.Id) return ErrCode.ERR_INVALID_DATA;
        return UseFiles(me, () => files.Delete(request.Val), () => Reply.Done);
    }

    /// <summary>Reads or changes files in the background, and then creates the reply on the server's loop.</summary>
    Reply UseFiles(Session me, Action work, Func<Reply> createReply)
    {
        var call = me.CurrentCall;
        files.Enqueue(work, failure => answer(call, () => failure == null ? createReply() : throw failure));
        return Reply.Later;
    }
}
