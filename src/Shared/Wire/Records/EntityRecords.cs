using System.Numerics;

namespace Common;

/// <summary>Sent when an entity enters the match.</summary>
public class EntityAppearMsg : GameMessageData
{
    public GameEntity? Entity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Entity);
    }
}

/// <summary>Entities that enter the match, or that are in it when the player joins.</summary>
public class EntityListAppearMsg : GameMessageData
{
    public List<GameEntity?> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityList, Codecs.Record);
    }
}

/// <summary>Sent when an entity leaves the match.</summary>
public class EntityDisappearMsg : GameMessageData
{
    public int EntityId;
    public bool Immediate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Bool(ref Immediate);
    }
}

/// <summary>Sent when entities leave the match.</summary>
public class EntityListDisappearMsg : GameMessageData
{
    public bool Immediate;
    public List<int> IdList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Immediate);
        w.List(ref IdList, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>The current state of entities. It replaces the client's state.</summary>
public class EntityListMsg : GameMessageData
{
    public List<GameEntity?> EntityList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>Sent when a weapon appears at its spawn point.</summary>
public class EntitySpawnMsg : GameMessageData
{
    public int SpawnEntityId;
    public GameEntity? Entity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SpawnEntityId);
        w.Record(ref Entity);
    }
}

/// <summary>Sent when a spawn point is about to produce a weapon.</summary>
public class EntitySpawnPrepareMsg : GameMessageData
{
    public int SpawnEntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SpawnEntityId);
    }
}

/// <summary>Sent when an entity drops other entities.</summary>
public class DropEntityMsg : GameMessageData
{
    public int SourceEntityId;
    public List<GameEntity?> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceEntityId);
        w.List(ref EntityList, Codecs.Record);
    }
}

/// <summary>Corrects the position of an entity.</summary>
public class FixPosMsg : GameMessageData
{
    public int EntityId;
    public Vector3 Pos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Vec3(ref Pos);
    }
}

/// <summary>Corrects the position and rotation of an entity.</summary>
public class FixPosRotMsg : GameMessageData
{
    public int EntityId;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

/// <summary>Positions of the characters on the server, by entity id. For debugging.</summary>
public class PosDictMsg : GameMessageData
{
    public Dictionary<int, Vector3> PosDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref PosDict, Codecs.UInt16, Codecs.Vec3, CollectionOptions.CountAsByte);
    }
}

/// <summary>Sent when a character respawns after it was knocked out.</summary>
public class CharacterReliveMsg : GameMessageData
{
    public int CharacterId;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

/// <summary>Sent when a robot takes over a player's character, or gives it back.</summary>
public class CharacterAIStateUpdateMsg : GameMessageData
{
    public int CharacterId;
    public bool IsAI;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Bool(ref IsAI);
    }
}

/// <summary>A debug message that is shown above a character.</summary>
public class DebugTagMsg : GameMessageData
{
    public int CharacterId;
    public string Tag, Msg;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.String(ref Tag);
        w.String(ref Msg);
    }
}
