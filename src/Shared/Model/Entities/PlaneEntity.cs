using System.Numerics;

namespace Common;

/// <summary>The plane that carries the characters into the match and drops them along its route.</summary>
public class PlaneEntity : GameEntity
{
    /// <summary>Entity ids of the characters on board.</summary>
    public List<int> CharacterList = [];
    public Vector3 StartPos, EndPos;
    public long StartTime;

    public PlaneInfo PlaneInfo => (PlaneInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CharacterList, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.Vec3(ref StartPos);
        w.Vec3(ref EndPos);
        w.Int64(ref StartTime);
    }
}
