using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

public class WeaponInfo : EntityInfo
{
    public WeaponInfo() => EntityType = EntityType.Weapon;

    public WeaponUsage WeaponUsage;
    public SkillType WeaponType;
    /// <summary>The skill of the attack.</summary>
    public int SkillId;
    /// <summary>What its button does that no other's does: "Swap" for the server's class SwapUse. Empty for what its kind does.</summary>
    public string Use = "";
    /// <summary>What a new weapon can bear before it breaks.</summary>
    public int Quality;
    /// <summary>Listed in the lobby.</summary>
    public bool ShowInLobby = true;
    /// <summary>Name of the picture in a match.</summary>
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
    /// <summary>The skill that is cast when the weapon breaks.</summary>
    public int BrokenSkillId;
    public int BrokenActionId;
    public bool DestroyWhenActionEnd = true;
    public PhyInfo? PhyInfo;
    /// <summary>Added to the properties of the holder, key by key with PropValues.</summary>
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public bool AIRaycast;
    public float MinRange, MaxRange, DestroyTime = 20;
    /// <summary>The properties of the weapon itself, key by key with BattlePropValues.</summary>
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
    /// <summary>The skill of the throw, and of the attack while the weapon's own one cannot be used.</summary>
    public int SkillId;
    /// <summary>Taken off the weapon's Quality when the throw ends.</summary>
    public int Cost;
    public int AttackValue;
    public Vector3 Offset, Rotation, RotSpeed;
    public float Speed = 20, Dist = 30, Delay = 0.2f;
    public bool Penetrate;
}

public class WeaponWithBulletInfo : WeaponInfo
{
    public WeaponWithBulletInfo() => EntityType = EntityType.WeaponWithBullet;

    /// <summary>The bullets of a new weapon.</summary>
    public int Bullet;
    /// <summary>Bullets a second while shooting goes on, once it has lasted for BulletCostDelay seconds.</summary>
    public int BulletCostSpeed;
    public float BulletCostDelay;
    /// <summary>Whether a shot takes one bullet, or shooting takes them all the time.</summary>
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

    /// <summary>The skill of the aimed attack.</summary>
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

    /// <summary>The energy that the weapon holds, and that one use takes.</summary>
    public int MaxEnegy, SkillEnegy;
    /// <summary>Energy regained in a second.</summary>
    public float EnegyRecoverSpd;
}

public class WeaponComboInfo : WeaponInfo
{
    public WeaponComboInfo() => EntityType = EntityType.WeaponCombo;

    /// <summary>The steps, each with the seconds within which it follows the last one.</summary>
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
    /// <summary>What the shield regains in a second.</summary>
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
