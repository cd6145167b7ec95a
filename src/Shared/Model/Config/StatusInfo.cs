using System.Text.Json.Serialization;

namespace Common;

/// <summary>
/// A temporary status of a character, such as dizzy, wet or pushed. Hits refer to it in StatusList; skills, items and terrain refer to it
/// as an action id. Only the server uses these settings. Clients receive the resulting actions.
/// </summary>
public class StatusInfo
{
    public int ClassId;
    public MyActionType ActionType;
    /// <summary>Duration in seconds; negative if something else ends the status.</summary>
    public float Time;
    /// <summary>Added to the properties while the status lasts. PropValues holds the value of each key.</summary>
    public List<PropType> PropKeys = [];
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];

    /// <summary>
    /// Distance in cells and speed in cells per second at which the status pushes the character. A negative distance pulls the character
    /// until it is that many cells in front of the source.
    /// </summary>
    public float Distance, Speed;
    /// <summary>The status that the character gets if a wall stops the push.</summary>
    public int WallStatus;

    /// <summary>Damage dealt every Interval seconds.</summary>
    public int Damage;
    public float Interval;
    public DamageType DamageType;
    /// <summary>Amount of damage that the status absorbs. The status ends when this is used up.</summary>
    public int Protect;
    /// <summary>The fraction of its dealt damage that the character regains as health.</summary>
    public float Drain;

    /// <summary>The status that follows this one, and the effect that plays when this one ends.</summary>
    public int Next, EndEffect;

    public void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}
