namespace Common;

/// <summary>A player's seat in a match.</summary>
public class GamePlayerInfo : MySerializable
{
    public int PlayerId;

    // Addresses at which servers reach the player
    public int NodeId, Handle, PlayerConn = -1, GameConn = -1;

    public string Name = "", Icon = "";

    /// <summary>ClassId of the chosen character; below 1 if none is chosen yet.</summary>
    public int CharacterClassId;

    public int WeaponClassId;
    public bool IsRobot, IsGM;
    public int Level, Rank, HideRank;
    public GameStyle Style;
    public int Faction = -1, TeamId;
    public int WinActionId, LoseActionId, MVPActionId;
    public List<int> ActiveCharacterIds = [], ActiveCharacterSkinIds = [];

    /// <summary>The kits fitted to each weapon, by the weapon's ClassId.</summary>
    public Dictionary<int, List<int>> WeaponKits = [];

    /// <summary>Id of the player whom this player is watching; -1 for none.</summary>
    public int ObservePlayerId = -1;

    public bool SelectingCharacter;

    // Features that the player hasn't unlocked yet
    public bool IsLimitUniqueSkill, IsLimitSwitch, IsLimitRoll;

    public event Action? OnSelectCharacterStart, OnSelectCharacterEnd, OnSelectCharacter;

    public void FireSelectCharacterStart() => OnSelectCharacterStart?.Invoke();
    public void FireSelectCharacterEnd() => OnSelectCharacterEnd?.Invoke();
    public void FireSelectCharacter() => OnSelectCharacter?.Invoke();

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref NodeId);
        w.Int32(ref Handle);
        w.Int32(ref PlayerConn);
        w.Int32(ref GameConn);
        w.String(ref Name);
        w.String(ref Icon);
        w.UInt16(ref CharacterClassId);
        w.UInt16(ref WeaponClassId);
        w.Bool(ref IsRobot);
        w.Byte(ref Level);
        w.Byte(ref Rank);
        w.Byte(ref HideRank);
        w.Byte(ref Style);
        w.SByte(ref Faction);
        w.Int32(ref TeamId);
        w.UInt16(ref WinActionId);
        w.UInt16(ref LoseActionId);
        w.UInt16(ref MVPActionId);
        w.List(ref ActiveCharacterIds, Codecs.Int32, CollectionOptions.CountAsByte);
        w.List(ref ActiveCharacterSkinIds, Codecs.Int32, CollectionOptions.CountAsByte);
        w.Int32(ref ObservePlayerId);
        w.Bool(ref SelectingCharacter);
        w.Bool(ref IsGM);
        w.Bool(ref IsLimitUniqueSkill);
        w.Bool(ref IsLimitSwitch);
        w.Bool(ref IsLimitRoll);
        w.Dict(ref WeaponKits, Codecs.Int32, Codecs.Int32List);
    }
}

/// <summary>A player's seat in a lobby team.</summary>
public sealed class TeamPlayerInfo : GamePlayerInfo;
