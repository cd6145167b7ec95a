using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>The settings of a game mode, shared by all its matches and never changed by them.</summary>
public class GameInfo
{
    /// <summary>The id that teams, lobby and matches use for the mode.</summary>
    public int ClassId;
    /// <summary>Text key of the name.</summary>
    public string Name = "";
    /// <summary>Whether the lobby lists the mode.</summary>
    public bool NormalGame = true;
    /// <summary>Text key of the goal.</summary>
    public string Goal = "";
    /// <summary>Text key of the title of score and rank panels.</summary>
    public string Title = "";
    /// <summary>Background image of the preparation panel.</summary>
    public string PrepareBg = "";
    public bool HasRank, HasStyle = true, HasGuideStyle = true, RecordGame = true;
    public int AiRankAdjust;
    /// <summary>Name of the mode's user interface template.</summary>
    public string UI = "";
    public string SceneName = "";
    /// <summary>Name of the map file in the folder Map. Everything drawn on the map is added to the settings below.</summary>
    public string MapName = "";
    [JsonIgnore] public GameMap? Map;
    public int InitialMoney = 5, ReliveMoney = 2;
    public GameType GameType;
    /// <summary>Number of seats of each faction.</summary>
    public List<int> FactionPlayerCount = [];
    public List<GameStyle> StyleList = [];
    [SameLengthAs(nameof(StyleList))] public List<GameStyleInfo> StyleInfoList = [];
    public bool MixedStartPos;
    public float StartPosRange;
    /// <summary>Start positions of each faction.</summary>
    public List<ListVector3> StartPosList = [];
    [SameLengthAs(nameof(StartPosList))] public List<ListQuaternion> StartRotList = [];
    /// <summary>Entities that are in the scene from the start.</summary>
    public List<EntityAppearInfo> EntityList = [];
    /// <summary>Height of the ground, on which entities and terrain are placed.</summary>
    public float GroundHeight;
    public string GameImage = "";
    /// <summary>Image of the mode shown on level-up.</summary>
    public string GameLvUpImage = "";
    /// <summary>Name of the template for the mode's card in the lobby.</summary>
    public string GameSelectorPrefab = "";
    /// <summary>Position in the list of modes.</summary>
    public int ShowOrder;
    public float ReliveInvisible = 10, AppearInvisible = 10;
    public List<int> DefaultWeaponList = [];
    [SameLengthAs(nameof(DefaultWeaponList))] public List<int> DefaultWeaponWeight = [];
    public int ReliveWeapon, AppearAnger;
    /// <summary>Whether a panel counts down ReliveDelay seconds when the local player's character is knocked out.</summary>
    public bool ReliveWhileDie;
    public float ReliveDelay;
    /// <summary>Seconds after which the higher score wins; 0 for no limit.</summary>
    public float TimeLimit;
    public float WeaponDestroyTimeFactor = 1;
    public bool HasBag;
    public float BagDieDropPercent;
    /// <summary>Name of the table that defines what characters gain with each level.</summary>
    public string LevelCfgKey = "";
    public bool HpToExp = true;
    public GameCompleteType CompleteType;
    /// <summary>Added to the properties of all characters. PropValues holds the value of each key.</summary>
    public List<PropType> PropKeys = [];
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    public Vector3 SceneMin, SceneMax;
    public List<EntitySpawnInfo> SpawnList = [];
    public GameDropInfo? DropInfo;
    public GamePhysicInfo? PhyInfo;
    public GameAiInfo? AiInfo;
    public FactionScoreInfo? FactionScoreInfo;
    /// <summary>The quick messages that players can send.</summary>
    public List<VoiceMsgType> VoiceMsgList = [];
    public List<FixtureBlockSpawnInfo> FixtureBlockList = [];
    /// <summary>Whether the ground has terrain cells. Only then does a serialised match include the terrain.</summary>
    public bool EnableGridTerrain;
    public bool AutoSelectCharacter;
    public bool HasWait;
    public Vector3 WaitCenter;
    public float WaitRadius;
    public Vector3 WaitPos;
    public Quaternion WaitRot;
    public float WaitPosRange, WaitOverTime, WaitOverTimeCount;
    /// <summary>Added to the properties until the match starts. WaitPropValues holds the value of each key.</summary>
    public List<PropType> WaitPropKeys = [];
    [SameLengthAs(nameof(WaitPropKeys))] public List<int> WaitPropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> WaitPropDict = [];
    /// <summary>Total number of seats.</summary>
    public int MaxPlayerCount { get; set; }
    public int FactionCount { get; set; }

    /// <summary>The indices of all factions.</summary>
    [JsonIgnore] public IEnumerable<int> Factions => Enumerable.Range(0, FactionPlayerCount.Count);

    public virtual void Init()
    {
        MaxPlayerCount = FactionPlayerCount.Sum();
        PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
        WaitPropDict = Pairs.ToDictionary(WaitPropKeys, WaitPropValues, nameof(WaitPropKeys));
    }

    /// <summary>Returns the text key of a faction's goal.</summary>
    public virtual string GetGoal(int faction) => Goal;

    /// <summary>
    /// Whether leaving early costs a player a star. Beginners with up to <see cref="Const.PROTECT_RANK_STAR"/> are exempt.
    /// </summary>
    public bool HasLeavePenalty(Player player) => HasRank && player.Score > Const.PROTECT_RANK_STAR;

    public GameStyleInfo? GetStyleInfo(GameStyle style)
    {
        var index = StyleList.IndexOf(style);
        return index < 0 ? null : StyleInfoList[index];
    }
}
