using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>The settings of a mode, shared by all its matches and never changed by them.</summary>
public class GameInfo
{
    /// <summary>The number by which teams, lobby and matches name the mode.</summary>
    public int ClassId;
    /// <summary>Text key of the name.</summary>
    public string Name = "";
    /// <summary>Listed in the lobby.</summary>
    public bool NormalGame = true;
    /// <summary>Text key of the goal.</summary>
    public string Goal = "";
    /// <summary>Text key of the title of score and rank panels.</summary>
    public string Title = "";
    /// <summary>Background image of the preparation panel.</summary>
    public string PrepareBg = "";
    public bool HasRank, HasStyle = true, HasGuideStyle = true, RecordGame = true;
    public int AiRankAdjust;
    /// <summary>The interface template of the mode.</summary>
    public string UI = "";
    /// <summary>The scene of the match.</summary>
    public string SceneName = "";
    /// <summary>The map of the mode, a file in the folder Map. All that has a sign there is added to what follows.</summary>
    public string MapName = "";
    [JsonIgnore] public GameMap? Map;
    public int InitialMoney = 5, ReliveMoney = 2;
    public GameType GameType;
    /// <summary>The seats of each faction.</summary>
    public List<int> FactionPlayerCount = [];
    public List<GameStyle> StyleList = [];
    [SameLengthAs(nameof(StyleList))] public List<GameStyleInfo> StyleInfoList = [];
    public bool MixedStartPos;
    public float StartPosRange;
    /// <summary>The start places of each faction.</summary>
    public List<ListVector3> StartPosList = [];
    [SameLengthAs(nameof(StartPosList))] public List<ListQuaternion> StartRotList = [];
    /// <summary>Entities placed in the scene.</summary>
    public List<EntityAppearInfo> EntityList = [];
    /// <summary>The height at which things and terrain lie.</summary>
    public float GroundHeight;
    public string GameImage = "";
    /// <summary>Image of the mode shown on level-up.</summary>
    public string GameLvUpImage = "";
    /// <summary>The template of the mode's card in the lobby.</summary>
    public string GameSelectorPrefab = "";
    /// <summary>The place in the list of modes.</summary>
    public int ShowOrder;
    public float ReliveInvisible = 10, AppearInvisible = 10;
    public List<int> DefaultWeaponList = [];
    [SameLengthAs(nameof(DefaultWeaponList))] public List<int> DefaultWeaponWeight = [];
    public int ReliveWeapon, AppearAnger;
    /// <summary>A panel counts down ReliveDelay seconds when the own character is knocked out.</summary>
    public bool ReliveWhileDie;
    public float ReliveDelay;
    /// <summary>Seconds after which the higher score wins; 0 for no limit.</summary>
    public float TimeLimit;
    public float WeaponDestroyTimeFactor = 1;
    /// <summary>Characters of the mode carry a bag.</summary>
    public bool HasBag;
    public float BagDieDropPercent;
    /// <summary>Names the table of what characters gain with each level.</summary>
    public string LevelCfgKey = "";
    public bool HpToExp = true;
    public GameCompleteType CompleteType;
    /// <summary>Added to the properties of every character, key by key with PropValues.</summary>
    public List<PropType> PropKeys = [];
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public Vector3 SceneMin, SceneMax;
    public List<EntitySpawnInfo> SpawnList = [];
    public GameDropInfo? DropInfo;
    public GamePhysicInfo? PhyInfo;
    public GameAiInfo? AiInfo;
    /// <summary>When a faction has won.</summary>
    public FactionScoreInfo? FactionScoreInfo;
    /// <summary>The calls that the interface offers.</summary>
    public List<VoiceMsgType> VoiceMsgList = [];
    public List<FixtureBlockSpawnInfo> FixtureBlockList = [];
    /// <summary>The ground has terrain cells, which the match record carries.</summary>
    public bool EnableGridTerrain;
    public bool AutoSelectCharacter;
    public bool HasWait;
    public Vector3 WaitCenter;
    public float WaitRadius;
    public Vector3 WaitPos;
    public Quaternion WaitRot;
    public float WaitPosRange, WaitOverTime, WaitOverTimeCount;
    /// <summary>Added while the match has not begun, key by key with WaitPropValues.</summary>
    public List<PropType> WaitPropKeys = [];
    [SameLengthAs(nameof(WaitPropKeys))] public List<int> WaitPropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> WaitPropDict = [];
    /// <summary>All seats together.</summary>
    public int MaxPlayerCount { get; set; }
    public int FactionCount { get; set; }

    /// <summary>The numbers of all its sides.</summary>
    [JsonIgnore] public IEnumerable<int> Factions => Enumerable.Range(0, FactionPlayerCount.Count);

    public virtual void Init()
    {
        MaxPlayerCount = FactionPlayerCount.Sum();
        PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
        WaitPropDict = Pairs.ToDictionary(WaitPropKeys, WaitPropValues, nameof(WaitPropKeys));
    }

    /// <summary>Text key of what a faction has to do.</summary>
    public virtual string GetGoal(int faction) => Goal;

    /// <summary>Whether a player loses a star who leaves before the end. Whoever has just begun doesn't.</summary>
    public bool HasLeavePenalty(Player player) => HasRank && player.Score > Const.PROTECT_RANK_STAR;

    public GameStyleInfo? GetStyleInfo(GameStyle style)
    {
        var index = StyleList.IndexOf(style);
        return index < 0 ? null : StyleInfoList[index];
    }
}
