using System.Numerics;

namespace Common;

/// <summary>A skill that has been cast and is active in the world, such as a projectile, an area or a countdown.</summary>
public class SkillEntity : GameEntity
{
    public SourceInfo? SourceInfo;
    public long StartTime;
    public int AssistantId;
    public Vector3 TargetPos;
    public float Scale, Speed = 1, TimeOffset;
    /// <summary>Whether the caster can't turn while the skill runs.</summary>
    public bool FixRot;
    /// <summary>Not serialised.</summary>
    public int TargetId = -1;
    public float DurationScale = 1;
    /// <summary>Only serialised for guns.</summary>
    public float GunDistanceScale = 1, GunFlySpeedScale = 1, GunBulletSizeScale = 1;
    /// <summary>Only serialised for countdowns.</summary>
    public int CountDown;
    public List<int> CountDownList = [];

    public SkillInfo SkillInfo => (SkillInfo)Info;

    public GameEntity? GetSource() => SourceInfo == null ? null : Game?.GetEntity(SourceInfo.Id);

    public CharacterEntity? GetSourceCharacter() => GetSource() as CharacterEntity;

    public override void Apply()
    {
        base.Apply();
        if (GetSource() is { } source) WorldObject?.SetSource(source.WorldObject);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int64(ref StartTime);
        w.Int32(ref AssistantId);
        w.Vec3(ref TargetPos);
        w.Float(ref Scale);
        w.Float(ref Speed);
        w.Float(ref TimeOffset);
        w.Bool(ref FixRot);
        w.Float(ref DurationScale);
        if (Info is not SkillInfo info) throw new WireException($"the skill {Id} has no known class");
        if (info.SkillType == SkillType.Gun)
        {
            w.Float(ref GunDistanceScale);
            w.Float(ref GunFlySpeedScale);
            w.Float(ref GunBulletSizeScale);
        }
        if (info.SkillType == SkillType.CountDown)
        {
            w.Byte(ref CountDown);
            w.List(ref CountDownList, Codecs.Byte, CollectionOptions.CountAsByte);
        }
    }
}
