/*
 * Carries analytics events as request objects, each a set of public fields with a Fields override
 * that hands them to a Serializer. The inherited fields go first through base.Fields, then the
 * class's own in a fixed sequence. Fields are passed by ref, so the serializer can assign them as
 * well as read them, and one method can serve both directions. No field names are passed along, so
 * the order and width of the calls are the contract between sender and receiver, and both must
 * change together. The requests share no state.
 */
namespace Common;

/// <summary>Player actions that are reported for analytics.</summary>
public enum DCOperate
{
    /// <summary>
    /// DCOperateReq passes these as a byte, so the position of a name is its value: Register is 0,
    /// Login 3 and EditSpray 25. New names belong at the end, because one inserted after Register
    /// would turn ChangeName from 1 into 2 and shift everything behind it.
    /// </summary>
    Register, ChangeName, ChangeIcon, Login, Reconnect, Disconnect, CreateTeam, JoinTeam, LeaveTeam, StartGame, EndGame,
    OpenEquipUI, CloseEquipUI, ActiveWeapon, EquipWeapon, Feedback, OpenCharacterUI, CloseCharacterUI, ActiveCharacter,
    ChangeGender, ChangeSpray, Follow, Unfollow, AddSpray, AddPhoto, EditSpray,
}

/// <summary>
/// Numbered apart from the team actions in DCOperate: Join is 1 here, but JoinTeam is 7 there, so a
/// cast between the two gives a wrong action.
/// </summary>
public enum DCTeamOperate { Create, Join, Leave }
public enum DCWeaponKitOperate { Wear, Takeoff, Sell }
/// <summary>
/// Buy is 0 and thus the default, so a reward from a chest needs Source to be set explicitly.
/// </summary>
public enum CollectionSource { Buy, Chest }

/// <summary>Sent when a player does one of the actions in <see cref="DCOperate"/>.</summary>
public class DCOperateReq : RequestData
{
    public int PlayerId;
    public DCOperate Operate;
    public int Level;

    public override void Fields(Serializer w)
    {
        // Has to stay the first call, as in the other requests, so that both ends agree on where
        // the class's own fields begin.
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Operate);
        // Level is an int in memory but gets a single byte here, so it must stay within the range
        // of a byte. A level of 300 needs nine bits and can't be carried whole.
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player reaches a level.</summary>
public class DCLevelReq : RequestData
{
    public int PlayerId, Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player's rank changes.</summary>
public class DCRankReq : RequestData
{
    public int PlayerId, Rank;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Rank);
    }
}

/// <summary>Sent when a player's hidden rank changes.</summary>
public class DCHideRankReq : RequestData
{
    public int PlayerId, HideRank;

    /// <summary>
    /// The layout equals that of DCRankReq, an Int32 and a Byte, so only the type of the request
    /// tells a hidden rank from a normal one.
    /// </summary>
    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref HideRank);
    }
}

/// <summary>
/// Describes the client at login. The texts start empty, so a detail that the sender leaves out is
/// passed as an empty string and not as null. They are also adjacent, so exchanging two of the
/// calls on one side would raise no error and just mix up their values.
/// </summary>
public class DCLoginReq : RequestData
{
    public int PlayerId;
    public string Version = "";
    public string Ip = "";
    public string Mac = "";
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.String(ref Version);
        w.String(ref Ip);
        w.String(ref Mac);
        w.Byte(ref Level);
    }
}

/// <summary>
/// Has the same fields in the same order as DCDisconnectReq, but shares no code with it, so a field
/// added to one doesn't appear in the other.
/// </summary>
public class DCReconnectReq : RequestData
{
    public int PlayerId, Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
    }
}

/// <summary>
/// Adds just the player and level to the inherited fields, without a reason for the disconnection.
/// </summary>
public class DCDisconnectReq : RequestData
{
    public int PlayerId, Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
    }
}

/// <summary>The current number of players, matches or teams.</summary>
public class DCCountReq : RequestData
{
    /// <summary>
    /// Nothing in this class says what is counted, so the receiver has to learn that by other
    /// means. The count is a full Int32, unlike PlayerCount in DCGameReq, which gets one byte.
    /// </summary>
    public int Count;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Count);
    }
}

/// <summary>Sent when the number of a player's items changes.</summary>
public class DCPlayerItemReq : RequestData
{
    public int PlayerId;
    public PlayerItemType Type;
    /// <summary>
    /// Both are Int32 and adjacent in Fields, so their order matters: with 5 and 105, a receiver
    /// that exchanged the calls would get 105 and 5 without any error.
    /// </summary>
    public int Value, FinalValue;
    public DCPlayerItemSouceOperate SourceOperate;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Type);
        w.Int32(ref Value);
        w.Int32(ref FinalValue);
        w.Byte(ref SourceOperate);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player creates, joins or leaves a team.</summary>
public class DCTeamReq : RequestData
{
    public int PlayerId, TeamId;
    public DCTeamOperate Operate;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref TeamId);
        w.Byte(ref Operate);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player buys a weapon in a match.</summary>
public class DCBuyWeaponReq : RequestData
{
    /// <summary>
    /// The class and weapon ids are passed as UInt16 and must lie between 0 and 65,535, while
    /// PlayerId and GameId have the whole range of an int.
    /// </summary>
    public int PlayerId, GameClassId, WeaponId, GameId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.UInt16(ref GameClassId);
        w.UInt16(ref WeaponId);
        w.Int32(ref GameId);
    }
}

/// <summary>Sent when a player registers.</summary>
public class DCRegisterReq : RequestData
{
    public int PlayerId;
    public string UserName, Version, Channel;
    /// <summary>
    /// The device texts default to empty, so a property that the platform can't supply may be left
    /// alone without passing null.
    /// </summary>
    public string DeviceModel = "";
    public string DeviceType = "";
    public string OperatingSystem = "";
    public string ProcessorType = "";
    public int ProcessorCount, MemorySize;
    public string GraphicsDeviceName = "";
    public int GraphicsMemorySize, GraphicsShaderLevel, TestIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.String(ref UserName);
        w.String(ref Version);
        w.String(ref Channel);
        w.String(ref DeviceModel);
        w.String(ref DeviceType);
        w.String(ref OperatingSystem);
        w.String(ref ProcessorType);
        w.Int32(ref ProcessorCount);
        w.Int32(ref MemorySize);
        w.String(ref GraphicsDeviceName);
        w.Int32(ref GraphicsMemorySize);
        w.Int32(ref GraphicsShaderLevel);
        // Comes after everything that DCDeviceReq also has, so up to here the two requests match
        // call for call.
        w.Byte(ref TestIndex);
    }
}

/// <summary>The device that a player uses.</summary>
public class DCDeviceReq : RequestData
{
    public int PlayerId;
    public string UserName, Version, Channel;
    public string DeviceModel = "";
    public string DeviceType = "";
    public string OperatingSystem = "";
    public string ProcessorType = "";
    public int ProcessorCount, MemorySize;
    public string GraphicsDeviceName = "";
    public int GraphicsMemorySize, GraphicsShaderLevel;

    /// <summary>
    /// Repeats the sequence of DCRegisterReq without TestIndex. The two are separate lists of
    /// calls, so a change to one has no effect on the other.
    /// </summary>
    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.String(ref UserName);
        w.String(ref Version);
        w.String(ref Channel);
        w.String(ref DeviceModel);
        w.String(ref DeviceType);
        w.String(ref OperatingSystem);
        w.String(ref ProcessorType);
        w.Int32(ref ProcessorCount);
        w.Int32(ref MemorySize);
        w.String(ref GraphicsDeviceName);
        w.Int32(ref GraphicsMemorySize);
        w.Int32(ref GraphicsShaderLevel);
    }
}

/// <summary>
/// Holds one name and not a pair of old and new, so a receiver that needs the previous name must
/// have kept it.
/// </summary>
public class DCChangeNameReq : RequestData
{
    public int PlayerId;
    public string Name;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.String(ref Name);
        w.Byte(ref Level);
    }
}

/// <summary>
/// The icon is passed as text, so the numeric limits of the ids in other requests don't apply to
/// it.
/// </summary>
public class DCChangeIconReq : RequestData
{
    public int PlayerId;
    public string Icon;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.String(ref Icon);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player starts a match.</summary>
public class DCStartGameReq : RequestData
{
    public int PlayerId, GameId, GameClassId;
    public bool IsPrivate;
    public int TeamId, Level;
    public GameStyle GameStyle;
    public int GameRank;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
        w.UInt16(ref GameClassId);
        w.Bool(ref IsPrivate);
        // TeamId takes an Int32 between values of one byte, so moving this call shifts all that
        // follows.
        w.Int32(ref TeamId);
        w.Byte(ref Level);
        w.Byte(ref GameStyle);
        w.Byte(ref GameRank);
    }
}

/// <summary>Sent when a match ends for a player.</summary>
public class DCEndGameReq : RequestData
{
    public int PlayerId, GameId, GameClassId;
    /// <summary>
    /// Three independent flags. Fields passes them as they are and derives none from another or
    /// from Rank, so the sender decides which combinations occur.
    /// </summary>
    public bool Started, End, Win;
    public int Rank, KillCount, DieCount, Level;
    public GameStyle GameStyle;
    public int GameRank, SwitchCount;
    public float WaitDuration, Duration;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
        w.UInt16(ref GameClassId);
        w.Bool(ref Started);
        w.Bool(ref End);
        w.Bool(ref Win);
        w.Byte(ref Rank);
        w.Byte(ref KillCount);
        w.Byte(ref DieCount);
        w.Byte(ref Level);
        w.Byte(ref GameStyle);
        w.Byte(ref GameRank);
        // Gets two bytes, where KillCount and DieCount get one: 300 fits here but not there.
        w.UInt16(ref SwitchCount);
        w.Float(ref WaitDuration);
        w.Float(ref Duration);
    }
}

/// <summary>Sent when a match ends.</summary>
public class DCGameReq : RequestData
{
    public int GameId, GameClassId;
    public bool End;
    /// <summary>
    /// OnlineCount and OfflineCount aren't calculated from PlayerCount or compared with it, so the
    /// sender must keep them consistent. Each of these five values has to fit in one byte.
    /// </summary>
    public int PlayerCount, OnlineCount, OfflineCount, RobotCount, WinFaction;
    public float Duration;
    public GameStyle GameStyle;
    public int GameRank;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.UInt16(ref GameClassId);
        w.Bool(ref End);
        w.Byte(ref PlayerCount);
        w.Byte(ref OnlineCount);
        w.Byte(ref OfflineCount);
        w.Byte(ref RobotCount);
        w.Byte(ref WinFaction);
        // Duration stands before GameStyle here but at the very end in DCEndGameReq, so the calls
        // can't be copied from one to the other.
        w.Float(ref Duration);
        w.Byte(ref GameStyle);
        w.Byte(ref GameRank);
    }
}

/// <summary>Sent when a player unlocks a weapon. The list contains all weapons that they own.</summary>
public class DCActiveWeaponReq : RequestData
{
    public int PlayerId, WeaponClassId;
    /// <summary>
    /// The complete set and not just the change, so a receiver that missed an earlier request still
    /// gets the current state. WeaponClassId names the one weapon that caused the request.
    /// </summary>
    public List<int> ActiveWeaponIds;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.UInt16(ref WeaponClassId);
        // The count is a byte, which limits the list to 255 entries, and each id must fit in a
        // UInt16.
        w.List(ref ActiveWeaponIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player picks up a weapon in a match.</summary>
public class DCPickWeaponReq : RequestData
{
    /// <summary>
    /// The weapon comes before the game class, the reverse of DCBuyWeaponReq. Both ids are UInt16,
    /// so a mix-up would cause no error.
    /// </summary>
    public int PlayerId, WeaponClassId, GameClassId, GameId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.UInt16(ref WeaponClassId);
        w.UInt16(ref GameClassId);
        w.Int32(ref GameId);
    }
}

/// <summary>Sent when a player equips or removes a weapon. The list contains all weapons that are equipped.</summary>
public class DCEquipWeaponReq : RequestData
{
    public int PlayerId;
    /// <summary>
    /// True when WeaponClassId was equipped, false when it was removed. EquipWeaponIds holds the
    /// result of that step, so it needn't be worked out from this flag.
    /// </summary>
    public bool Equip;
    public int WeaponClassId;
    public List<int> EquipWeaponIds;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Bool(ref Equip);
        w.UInt16(ref WeaponClassId);
        w.List(ref EquipWeaponIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player unlocks a character. The list contains all characters that they own.</summary>
public class DCActiveCharacterReq : RequestData
{
    public int PlayerId, CharacterClassId;
    public List<int> ActiveCharacterIds;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.UInt16(ref CharacterClassId);
        // Has the same limits as the weapon lists: 255 entries and ids up to 65,535.
        w.List(ref ActiveCharacterIds, Codecs.UInt16, CollectionOptions.CountAsByte);
        w.Byte(ref Level);
    }
}

/// <summary>Sent when a player puts on, takes off or sells a weapon kit.</summary>
public class DCWeaponKitReq : RequestData
{
    public int PlayerId, KitId, WeaponId;
    public DCWeaponKitOperate Operation;
    public int Level, WeaponLevel, Slot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref KitId);
        // An Int32 here, though DCBuyWeaponReq passes its WeaponId as UInt16, so the two must not
        // be read alike.
        w.Int32(ref WeaponId);
        w.Byte(ref Operation);
        // Level and WeaponLevel are signed 16-bit values, up to 32,767. The other requests here
        // pass Level as a byte, so a shared helper for it would break this layout.
        w.Int16(ref Level);
        w.Int16(ref WeaponLevel);
        w.Byte(ref Slot);
    }
}

public class DCChangeGenderReq : RequestData
{
    public int PlayerId;
    public GenderType Gender;
    public int Level;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        // The byte is the numeric value of GenderType, so renumbering that enum changes the
        // meaning of this request.
        w.Byte(ref Gender);
        w.Byte(ref Level);
    }
}

/// <summary>The two rewards from a chest, and whether each of them was converted into something else.</summary>
public class DCChestAwardReq : RequestData
{
    public int PlayerId, Level, CollectionId1;
    public bool Convert1;
    public int CollectionId2;
    public bool Convert2;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
        w.UInt16(ref CollectionId1);
        // Each flag directly follows the id that it belongs to. Grouping the ids and then the
        // flags would change the layout, even though the total size stays the same.
        w.Bool(ref Convert1);
        w.UInt16(ref CollectionId2);
        w.Bool(ref Convert2);
    }
}

/// <summary>Sent when a player gets a collection item.</summary>
public class DCActiveCollectionReq : RequestData
{
    public int PlayerId, Level, CollectionId;
    public CollectionSource Source;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
        w.UInt16(ref CollectionId);
        w.Byte(ref Source);
    }
}

/// <summary>Sent when a player equips a collection item.</summary>
public class DCEquipCollectionReq : RequestData
{
    /// <summary>
    /// Begins like DCActiveCollectionReq but has no Source. It also has no flag for taking an item
    /// off, unlike DCEquipWeaponReq with Equip.
    /// </summary>
    public int PlayerId, Level, CollectionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Byte(ref Level);
        w.UInt16(ref CollectionId);
    }
}

/// <summary>
/// Reports a count for a game and not for a player, so it has no PlayerId and starts with GameId.
/// </summary>
public class DCXjlCompleteCountReq : RequestData
{
    public int GameId, Count;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Int32(ref Count);
    }
}

/// <summary>Sent when a player reaches a step of the tutorial.</summary>
public class DCGuideGameProgressReq : RequestData
{
    public int PlayerId, GameId;
    public GuideGameProgressType ProgressType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
        // One byte holds the step, so the numeric values of GuideGameProgressType must stay within
        // its range and keep their meaning on both ends.
        w.Byte(ref ProgressType);
    }
}
