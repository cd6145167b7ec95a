namespace Common;

public enum ImageType { Photo, Spray }

/// <summary>An image that a player has made. The file name is its name in the image store.</summary>
public class ImageInfo : MySerializable
{
    public int Index;
    public bool Verify;
    public ImageType ImageType;
    public string FileName;
    public List<int> Colors = [];

    public override void Fields(Serializer w)
    {
        w.Int32(ref Index);
        w.Bool(ref Verify);
        w.Byte(ref ImageType);
        w.String(ref FileName);
        w.List(ref Colors, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>Request to register an image that the client has saved in the image store.</summary>
public class PlayerUploadImageRequest : PlayerRequestData
{
    public string FileName;
    public ImageType ImageType;
    public List<int> Colors = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref FileName);
        w.Byte(ref ImageType);
        w.List(ref Colors, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

public class PlayerUploadImageResponse : ResponseData
{
    public ImageInfo? ImageInfo;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ImageInfo);
    }
}

/// <summary>Request to change the colours of an image.</summary>
public class PlayerEditImageRequest : PlayerRequestData
{
    public int Index;
    public List<int> Colors = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Index);
        w.List(ref Colors, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>Temporary credentials for the image store.</summary>
public class OSSTokenResponse : ResponseData
{
    public string AccessKeyId, AccessSecretKey;

    /// <summary>Date and time in UTC at which the credentials expire.</summary>
    public string Expiration;

    public string SecretToken;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref AccessKeyId);
        w.String(ref AccessSecretKey);
        w.String(ref Expiration);
        w.String(ref SecretToken);
    }
}

/// <summary>Request to save an image file in the server's folder.</summary>
public class PictureSaveRequest : RequestData
{
    public string Name;
    public byte[]? File;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Name);
        w.Bytes(ref File);
    }
}

public class PictureResponse : ResponseData
{
    public byte[]? File;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bytes(ref File);
    }
}
