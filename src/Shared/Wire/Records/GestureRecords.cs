namespace Common;

/// <summary>Sent when a character shows an emotion.</summary>
public class EmotionMsg : GameMessageData
{
    public int CharacterId, EmotionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref EmotionId);
    }
}

/// <summary>Sent when a character speaks a voice line.</summary>
public class GameVoiceMsg : GameMessageData
{
    public int CharacterId;
    public VoiceMsgType MsgType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Byte(ref MsgType);
    }
}

/// <summary>Sent to show a speech bubble above a character.</summary>
public class SpeekMsg : GameMessageData
{
    public int CharacterId;
    public string Msg;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.String(ref Msg);
    }
}

/// <summary>Sent when a character sprays its image on the ground.</summary>
public class SprayMsg : GameMessageData
{
    public int CharacterId, SprayId;

    /// <summary>Name of the image in the image store.</summary>
    public string URL = "";

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref SprayId);
        w.String(ref URL);
    }
}

public class ExtraAnimationMsg : GameMessageData
{
    public int CharacterId, AnimationId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref AnimationId);
    }
}
