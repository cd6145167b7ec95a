namespace Common;

/// <summary>A character shows an emotion.</summary>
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

/// <summary>A character says a voice line.</summary>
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

/// <summary>A character says a text.</summary>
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

/// <summary>A character puts its spray on the ground.</summary>
public class SprayMsg : GameMessageData
{
    public int CharacterId, SprayId;

    /// <summary>The picture's name in the image store.</summary>
    public string URL = "";

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref SprayId);
        w.String(ref URL);
    }
}

/// <summary>A character plays an extra animation.</summary>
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
