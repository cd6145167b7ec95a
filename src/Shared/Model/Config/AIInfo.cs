using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class AIInfo
{
    public CharacterAiType AiType;
    public float AimFactor = 1, DelayFactor = 1, ThrowFactor = 1, CatchFactor = 1, SwitchFactor = 1,
        AttackFactor = 1, MoveFactor = 1, DistError = 1, RollFactor = 1;
    public AiStrategyPreType AiPreType;
    public List<AIStrategyInfo> StrategyInfoList = [];

    public AIInfo Clone() => (AIInfo)MemberwiseClone();
}

/// <summary>A goal that a computer-controlled character can pursue. In configuration files, StrategyType selects the subclass.</summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = nameof(StrategyType))]
[JsonDerivedType(typeof(AIStrategyMonsterAttackInfo), nameof(AiStrategyType.MonsterAttack))]
[JsonDerivedType(typeof(AIStrategyMonsterPartolInfo), nameof(AiStrategyType.MonsterPartol))]
[JsonDerivedType(typeof(AIStrategyMonsterRoamInfo), nameof(AiStrategyType.MonsterRoam))]
[JsonDerivedType(typeof(AIStrategyMonsterEscapeInfo), nameof(AiStrategyType.MonsterEscape))]
public class AIStrategyInfo
{
    public AiStrategyType StrategyType;
    public float WeightFactor = 1;

    public AIStrategyInfo Clone() => (AIStrategyInfo)MemberwiseClone();
}

public class AIStrategyMonsterAttackInfo : AIStrategyInfo
{
    public AIStrategyMonsterAttackInfo() => StrategyType = AiStrategyType.MonsterAttack;

    public float Range;
}

public class AIStrategyMonsterPartolInfo : AIStrategyInfo
{
    public AIStrategyMonsterPartolInfo() => StrategyType = AiStrategyType.MonsterPartol;

    public List<Vector3> PosList = [];
    public bool PingPong;
}

public class AIStrategyMonsterRoamInfo : AIStrategyInfo
{
    public AIStrategyMonsterRoamInfo() => StrategyType = AiStrategyType.MonsterRoam;

    public float IdlePercent, IdleMinTime, IdleMaxTime, RoamRange;
}

public class AIStrategyMonsterEscapeInfo : AIStrategyMonsterRoamInfo
{
    public AIStrategyMonsterEscapeInfo() => StrategyType = AiStrategyType.MonsterEscape;

    public float MaxSpeedScale = 2;
    public int EscapeFrame = 20;
}

public enum CharacterAiType { None, Robot, Monster, Guide }

public enum AiStrategyPreType { Def, C4, River, Vudur, Guide }

public enum AiStrategyType
{
    None, Attack, FindItem, FindWeapon, Roam, FindStore, C4Place, C4Help, C4Defence, C4Dispose, RiverPick, RiverCross,
    RiverAttack, RiverRoam, FindStoreInType, VudurAttackBox, VudurRoam, Blind, VudurAttack, MonsterAttack = 100,
    MonsterPartol, MonsterRoam, MonsterEscape, MonsterIdle, GuideFollow = 200, GuideMove, GuideThrow, GuideTurn,
    GuideAttack
}
