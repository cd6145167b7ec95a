namespace Common;

/// <summary>Sent before an image is uploaded.</summary>
public class PlayerBeforeUploadImageRequest : PlayerRequestData
{
    public int FileSize;
    public long Time;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref FileSize);
        w.Int64(ref Time);
    }
}

/// <summary>Request for credentials for the image store.</summary>
public class OSSTokenRequest : RequestData
{
    public string Key;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Key);
    }
}
