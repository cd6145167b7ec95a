using System.Text.Json.Serialization;

namespace Common;

public class CharacterInfo : EntityInfo
{
    public CharacterInfo() => EntityType = EntityType.Character;

    /// <summary>Whether players can choose the character.</summary>
    public bool IsPlayer;
    public bool IsSkin;
    /// <summary>Skill for attacks without a weapon.</summary>
    public int DefSkillId;
    public float CatchWeaponTime = 1, CatchCharacterTime = 3, ThrowCharacterLength = 4, ThrowCharacterSpeed = 6,
        ThrowCharacterRotSpeed = 6;
    public int ThrowCharacterSkillId, ThrowCharacterHitIndex, CatchShieldId;
    public PhyRectInfo? ShieldRange;
    public float BodyRange;
    /// <summary>Properties at level 1. PropValues holds the value of each key.</summary>
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    /// <summary>Added to the Speed property while the character is covered.</summary>
    public int CoveredSpeed = -10000;
    public int WaitAppearAction, AppearAction;
    /// <summary>The character's skills, in the order of their buttons.</summary>
    public List<int> SkillList = [];
    /// <summary>Whether the character uses weapons: robots pick them up, and players see the throw button.</summary>
    public bool CanPickWeapon = true;
    public bool CanPickCharacter = true;
    /// <summary>Whether the character can carry a second weapon. Players then see the button for it.</summary>
    public bool CanSpareWeapon = true;
    public int RollPickSkill;
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public float MinRange, MaxRange = 0.3f;
    public bool RecordAnger;
    public PhyInfo? PhyInfo, PhyRtBodyInfo, PhyPickItemInfo, PhyPickCharacterInfo, PhyWarningInfo;

    public override void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}
