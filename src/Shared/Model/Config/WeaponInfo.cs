using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class WeaponInfo : EntityInfo
{
    public WeaponInfo() => EntityType = EntityType.Weapon;

    public WeaponUsage WeaponUsage;
    public SkillType WeaponType;
    /// <summary>Skill for attacks with the weapon.</summary>
    public int SkillId;
    /// <summary>
    /// A special action for the weapon's button, such as "Swap" for the server's class SwapUse; empty for the usual action of this kind of
    /// weapon.
    /// </summary>
    public string Use = "";
    /// <summary>Durability of a new weapon.</summary>
    public int Quality;
    /// <summary>Whether the lobby lists the weapon.</summary>
    public bool ShowInLobby = true;
    /// <summary>Name of the icon shown in a match.</summary>
    public string GameIcon = "";
    public bool AutoAim = true;
    public AutoAimType AutoAimType = AutoAimType.Enemy;
    public int ArmActionId;
    public bool NeedAim, CanPick = true;
    public float PickScale = 1;
    public bool ScaleByOwner = true;
    public ThrowInfo? ThrowInfo;
    public Vector3 GroundOffset, GroundRotation, SpawnOffset, SpawnRotation, PartOffset, PartRot;
    public bool DestroyWhileBreak = true;
    /// <summary>Skill that is cast when the weapon breaks.</summary>
    public int BrokenSkillId;
    public int BrokenActionId;
    public bool DestroyWhenActionEnd = true;
    public PhyInfo? PhyInfo;
    /// <summary>Added to the holder's properties. PropValues holds the value of each key.</summary>
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public bool AIRaycast;
    public float MinRange, MaxRange, DestroyTime = 20;
    /// <summary>Properties of the weapon itself. BattlePropValues holds the value of each key.</summary>
    public List<PropType> BattlePropKeys = [];
    [SameLengthAs(nameof(BattlePropKeys))] public List<int> BattlePropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> BattlePropDict = [];

    public override void Init()
    {
        PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
        BattlePropDict = Pairs.ToDictionary(BattlePropKeys, BattlePropValues, nameof(BattlePropKeys));
    }
}

/// <summary>How a weapon flies when it is thrown.</summary>
public class ThrowInfo
{
    public bool UseDefAction = true, Raycast = true;
    public string Track = "";
    /// <summary>Skill of the throw. The attack uses it too while the weapon's own skill isn't available.</summary>
    public int SkillId;
    /// <summary>Durability that a throw costs. It is subtracted when the flight ends.</summary>
    public int Cost;
    public int AttackValue;
    public Vector3 Offset, Rotation, RotSpeed;
    public float Speed = 20, Dist = 30, Delay = 0.2f;
    public bool Penetrate;
}

public class WeaponWithBulletInfo : WeaponInfo
{
    public WeaponWithBulletInfo() => EntityType = EntityType.WeaponWithBullet;

    /// <summary>Number of bullets in a new weapon.</summary>
    public int Bullet;
    /// <summary>Bullets used per second of continuous fire, starting after BulletCostDelay seconds.</summary>
    public int BulletCostSpeed;
    public float BulletCostDelay;
    /// <summary>Whether bullets are used per shot or continuously.</summary>
    public BulletCostType BulletType;
    public float ComboBulletInterval;
}

public class WeaponGunInfo : WeaponWithBulletInfo
{
    public WeaponGunInfo() => EntityType = EntityType.WeaponGun;
}

public class WeaponAimInfo : WeaponGunInfo
{
    public WeaponAimInfo() => EntityType = EntityType.WeaponAim;

    /// <summary>Skill for aimed attacks.</summary>
    public int AimSkillId;
    public float AimMinRange, AimMaxRange;
}

public class WeaponLinkInfo : WeaponWithBulletInfo
{
    public WeaponLinkInfo() => EntityType = EntityType.WeaponLink;
}

public class WeaponBreakableInfo : WeaponInfo
{
    public WeaponBreakableInfo() => EntityType = EntityType.WeaponBreakable;

    public int ThrowHitSelfIndex;
    public PhyInfo? PhyRtBodyInfo;
}

public class WeaponCoverInfo : WeaponBreakableInfo
{
    public WeaponCoverInfo() => EntityType = EntityType.WeaponCover;

    public int CoverQuality = 200;
}

public class WeaponChargeInfo : WeaponInfo
{
    public WeaponChargeInfo() => EntityType = EntityType.WeaponCharge;

    /// <summary>The weapon stores up to MaxEnegy, and each use consumes SkillEnegy.</summary>
    public int MaxEnegy, SkillEnegy;
    /// <summary>Energy regained per second.</summary>
    public float EnegyRecoverSpd;
}

public class WeaponComboInfo : WeaponInfo
{
    public WeaponComboInfo() => EntityType = EntityType.WeaponCombo;

    /// <summary>The attacks of the combo. Each has to follow the previous one within its Time in seconds.</summary>
    public List<WeaponComboSkillInfo> ComboSkill = [];
}

public class WeaponComboSkillInfo
{
    public float Time;
    public int SkillId;
}

public class WeaponShieldInfo : WeaponInfo
{
    public WeaponShieldInfo() => EntityType = EntityType.WeaponShield;

    public int ShieldQuality;
    /// <summary>Durability that the shield regains per second.</summary>
    public int RepairSpeedPerSecond;
    public float BeenAttackCD, BrokenCD;
    public bool DestroyWhileShieldBroken = true;
    public int EffectBack, StunStatus;
    public PhyInfo? PhyRtBodyInfo;
}

public class WeaponSyringeInfo : WeaponInfo
{
    public WeaponSyringeInfo() => EntityType = EntityType.WeaponSyringe;

    public int SyringeSpurtAttackSkillId, SyringeCureSkillId, SyringeAttackSkillId, SyringeFullEffectId,
        SyringeCureSelfSkillID, SyringePoisonSkillID;
    public List<int> SyringeEntityIds = [], SyringeAttackSkillIds = [], SyringeCureSkillIds = [], SyringeFullEffectIds = [];
}

public enum WeaponUsage { Attack, Cure, Move, Control, Debuff, Buff, Shield }

public enum AutoAimType { Any, Friend, Enemy }

public enum BulletCostType { None, Single, Multi }
