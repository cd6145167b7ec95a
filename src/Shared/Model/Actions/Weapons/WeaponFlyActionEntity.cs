using System.Numerics;
using Base;

namespace Common;

/// <summary>The flight of a thrown weapon.</summary>
public class WeaponFlyActionEntity() : WeaponActionEntity(MyActionType.WeaponFly)
{
    public int SourceEntityId;
    public string TrackName = "";
    public Vector3 StartPos;
    public Quaternion StartRot, Rot;
    public float Speed;
    public Vector3 RotSpeed;
    public float Dist;
    public int SkillId;
    public bool Penetrate;
    public float Scale;
    public bool Raycast;
    public int Cost;

    /// <summary>Length of a recorded track, which is scaled to the distance of the throw.</summary>
    public const float TrackLength = 10;

    IAnimation? Track => TrackName == "" ? null : AnimationManager.Instance.GetAnimationData(TrackName);

    /// <summary>Subtracts the durability that the throw costs.</summary>
    public override void End(ActingEntity entity) => ((WeaponEntity)entity).Quality -= Cost;

    /// <summary>Returns the pose after a number of seconds, and whether the flight has ended by then.</summary>
    public (Vector3 Pos, Quaternion Rot, bool HasEnded) StateAt(float seconds)
    {
        var spin = Space.Rotation(RotSpeed * seconds) * StartRot;
        if (Track is not { } track)
        {
            var distance = MathF.Min(Speed * seconds, Dist);
            return (StartPos + Space.Rotate(Rot, Space.Forward) * distance, Rot * spin, distance >= Dist);
        }
        track.Sample(seconds * Speed, out var pos, out var rot, out _);
        return (StartPos + Space.Rotate(Rot, pos) * (Dist / TrackLength), Rot * rot * spin, seconds * Speed >= track.GetTotalTime());
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceEntityId);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Quat(ref Rot);
        w.Float(ref Speed);
        w.Vec3(ref RotSpeed);
        w.Float(ref Dist);
        w.Int32(ref SkillId);
        w.Bool(ref Penetrate);
        w.Float(ref Scale);
        w.Bool(ref Raycast);
        w.Int32(ref Cost);
    }
}
