using System.Numerics;

namespace Common;

public class PortalEntity : GameEntity
{
    public PortalInfo PortalInfo => (PortalInfo)Info;
}

/// <summary>The exit of the training mode.</summary>
public class ExitEntity : GameEntity
{
    public ExitInfo TrainingOutGateInfo => (ExitInfo)Info;
}

/// <summary>A fixed object that can be destroyed.</summary>
public class FixtureEntity : GameEntity
{
    public int Hp;

    public FixtureInfo FixtureInfo => (FixtureInfo)Info;
    public override int Health { get => Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => FixtureInfo.BattlePropDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Hp);
    }
}

public class FixtureBlockEntity : FixtureEntity
{
    /// <summary>Index of the navigation area that the fixture blocks.</summary>
    public int NavMask;

    public FixtureBlockInfo FixtureBlockInfo => (FixtureBlockInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref NavMask);
    }
}

public class FixtureSkillEntity : FixtureEntity
{
    public FixtureSkillInfo FixtureSkillInfo => (FixtureSkillInfo)Info;
}

public class WeaponSpawnEntity : GameEntity
{
    /// <summary>Time at which the next weapon appears.</summary>
    public long SpawnTime;

    public WeaponSpawnInfo WeaponSpawnInfo => (WeaponSpawnInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref SpawnTime);
    }
}

public class WeaponSpawnInTypeEntity : WeaponSpawnEntity
{
    public WeaponSpawnInTypeInfo WeaponSpawnInTypeInfo => (WeaponSpawnInTypeInfo)Info;
}

public class WeaponSpawnCatalogEntity : GameEntity
{
    /// <summary>Time at which the next weapon appears.</summary>
    public long SpawnTime;

    public WeaponSpawnCatalogInfo WeaponSpawnInfo => (WeaponSpawnCatalogInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref SpawnTime);
    }
}

public class MonsterSpawnEntity : GameEntity
{
    public MonsterSpawnInfo MonsterSpawnInfo => (MonsterSpawnInfo)Info;
}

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

/// <summary>A ball that rolls in a straight line and slows down evenly, or follows its track if it has one. It can't be damaged.</summary>
public class BallEntity : GameEntity
{
    public Vector3 Dir;
    public bool Moving;
    public float Length;
    public long StartTime;
    public Vector3 StartPos;

    public BallInfo BallInfo => (BallInfo)Info;
    public override int Health { get => CharacterEntity.FullHp; set { } }
    public override Dictionary<PropType, int> BattleProps => BallInfo.BattlePropDict;

    /// <summary>Speed lost per second.</summary>
    float Deceleration => BallInfo.Speed * BallInfo.Speed / (2 * BallInfo.Length);

    /// <summary>Returns the speed a number of seconds after the start.</summary>
    public float SpeedAfter(float seconds) => Moving ? MathF.Max(0, MathF.Sqrt(2 * Deceleration * Length) - Deceleration * seconds) : 0;

    /// <summary>Returns the remaining rolling distance, a number of seconds after the start.</summary>
    public float RemainingDistanceAfter(float seconds)
    {
        var speed = SpeedAfter(seconds);
        return speed * speed / (2 * Deceleration);
    }

    public Vector3 PositionAfter(float seconds) => Moving ? StartPos + Dir * (Length - RemainingDistanceAfter(seconds)) : Pos;

    public void Roll(Vector3 dir, Vector3 startPos, long startTime, float length)
    {
        (Dir, Length) = (dir, length);
        (StartPos, StartTime) = (startPos, startTime);
        Moving = true;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Dir);
        w.Bool(ref Moving);
        w.Float(ref Length);
        w.Int64(ref StartTime);
        w.Vec3(ref StartPos);
    }
}

/// <summary>An object that takes part in combat.</summary>
public class ActionBattleEntity : ActingEntity
{
    public int Hp;

    public ActionBattleInfo ActionBattleInfo => (ActionBattleInfo)Info;
    public override int Health { get => Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => ActionBattleInfo.PropDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Int32(ref Hp);
    }
}

/// <summary>A robot vacuum that drives along a track.</summary>
public class SweepRobotEntity : ActionBattleEntity
{
    /// <summary>Time at which the robot started to move.</summary>
    public long StartTime;
    /// <summary>Position on the track at StartTime, in seconds of track time.</summary>
    public float StartAnimTime;
    public float Speed;

    public SweepRobotInfo SweepRobotInfo => (SweepRobotInfo)Info;

    IAnimation? Track => AnimationManager.Instance.GetAnimationData(SweepRobotInfo.AnimationTrackName);

    /// <summary>Current position on the track, in seconds of track time.</summary>
    public float TrackTime
    {
        get
        {
            var total = Track?.GetTotalTime() ?? 0;
            if (total <= 0) return 0;
            return (StartAnimTime + TimeManager.Instance.CalcTimeElapsed(StartTime) * Speed) % total;
        }
    }

    /// <summary>Returns the pose on the track now or a number of seconds ago.</summary>
    public (Vector3 Pos, Quaternion Rot) SampleTrack(float secondsAgo = 0)
    {
        if (Track is not { } track) return (Pos, Rot);
        var total = track.GetTotalTime();
        track.Sample((TrackTime - secondsAgo * Speed + total) % total, out var pos, out var rot, out _);
        return (pos, rot);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref StartTime);
        w.Float(ref StartAnimTime);
        w.Float(ref Speed);
    }
}

/// <summary>A device that characters can use.</summary>
public class OperateEntity : GameEntity
{
    /// <summary>The faction that owns the device.</summary>
    public int Faction;

    public OperateInfo OperateInfo => (OperateInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.SByte(ref Faction);
    }
}

public class OperateSkillEntity : OperateEntity
{
    public OperateSkillInfo OperateSkillInfo => (OperateSkillInfo)Info;
}

public class GarbageEntity : GameEntity
{
    public GarbageInfo GarbageInfo => (GarbageInfo)Info;
}

/// <summary>A patch of grass. It hides the characters in it from all factions that have no character in the same patch.</summary>
public class GrassEntity : GameEntity
{
    readonly List<CharacterEntity> hiddenCharacters = [];

    public GrassInfo GrassInfo => (GrassInfo)Info;

    /// <summary>The characters that are hiding in the patch.</summary>
    public IReadOnlyList<CharacterEntity> HiddenCharacters => hiddenCharacters;

    public void Enter(CharacterEntity character)
    {
        if (hiddenCharacters.Contains(character)) return;
        hiddenCharacters.Add(character);
        character.GrassPatches.Add(this);
    }

    public void Leave(CharacterEntity character)
    {
        hiddenCharacters.Remove(character);
        character.GrassPatches.Remove(this);
    }

    /// <summary>Whether a faction sees the characters in this patch.</summary>
    public bool IsSeenBy(int faction) => hiddenCharacters.Exists(character => character.Faction == faction);

    public bool Contains(Vector3 position) => GrassInfo.PhyList.Exists(shape => CollisionMath.Overlaps(shape, Pos, Rot, 1, position, 0));
}
