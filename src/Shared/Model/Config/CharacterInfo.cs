using System.Text.Json.Serialization;

namespace Common;

public class CharacterInfo : EntityInfo
{
    public CharacterInfo() => EntityType = EntityType.Character;

    /// <summary>Players can choose it.</summary>
    public bool IsPlayer;
    public bool IsSkin;
    /// <summary>The skill of the attack without a weapon.</summary>
    public int DefSkillId;
    public float CatchWeaponTime = 1, CatchCharacterTime = 3, ThrowCharacterLength = 4, ThrowCharacterSpeed = 6,
        ThrowCharacterRotSpeed = 6;
    public int ThrowCharacterSkillId, ThrowCharacterHitIndex, CatchShieldId;
    public PhyRectInfo? ShieldRange;
    public float BodyRange;
    /// <summary>The properties at level 1, key by key with PropValues.</summary>
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    /// <summary>Added to the property Speed while the character is covered.</summary>
    public int CoveredSpeed = -10000;
    public int WaitAppearAction, AppearAction;
    /// <summary>The skills of the buttons, in their order.</summary>
    public List<int> SkillList = [];
    /// <summary>The button to pick up a weapon is offered.</summary>
    public bool CanPickWeapon = true;
    public bool CanPickCharacter = true;
    /// <summary>The button for the spare weapon is offered.</summary>
    public bool CanSpareWeapon = true;
    public int RollPickSkill;
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public float MinRange, MaxRange = 0.3f;
    public bool RecordAnger;
    public PhyInfo? PhyInfo, PhyRtBodyInfo, PhyPickItemInfo, PhyPickCharacterInfo, PhyWarningInfo;

    public override void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}
