using System.Text.Json.Serialization;

namespace Common;

/// <summary>
/// What comes over a character for a while: dizzy, wet, pushed, braver than usual. Hits name it in StatusList, skills,
/// items and terrain as an action id. Only the side that decides a match needs it; what it tells others are action records.
/// </summary>
public class StatusInfo
{
    public int ClassId;
    public MyActionType ActionType;
    /// <summary>Seconds; below 0 until something else ends it.</summary>
    public float Time;
    /// <summary>Added to the properties meanwhile, key by key with PropValues.</summary>
    public List<PropType> PropKeys = [];
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];

    /// <summary>How far it moves the character, and how fast, in cells and cells a second.</summary>
    public float Distance, Speed;
    /// <summary>The status that a wall in the way gives.</summary>
    public int WallStatus;

    /// <summary>What it does to the health every Interval seconds.</summary>
    public int Damage;
    public float Interval;
    public DamageType DamageType;
    /// <summary>Damage that it takes in the character's place; it ends when that is used up.</summary>
    public int Protect;
    /// <summary>The part of the own damage that comes back as health.</summary>
    public float Drain;

    /// <summary>The status that follows, and the effect that shows the end.</summary>
    public int Next, EndEffect;

    public void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}
