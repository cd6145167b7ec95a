namespace Common;

/// <summary>A mode in which one faction plants a bomb and the other defends. The factions swap roles.</summary>
public class GameTeamC4 : GameTeamMatch
{
    /// <summary>Passes the bomb's object and the time at which it was placed.</summary>
    public event Action<IWorldObject, long>? OnPlaceC4;
    public event Action? OnDisposeC4, OnExchangeRole;

    public long MatchStartTime;
    /// <summary>Seconds added to each character's respawn time so far, by entity id.</summary>
    public Dictionary<int, float> ReliveTimeDict = [];
    public Dictionary<int, RoleType> Faction2RoleDict = [];

    public GameInfoTeamC4 InfoTeamC4 => (GameInfoTeamC4)Info;

    public override void StartMatch(long startTime)
    {
        MatchStartTime = startTime;
        ClearReliveTime();
        base.StartMatch(startTime);
    }

    public RoleType GetRoleType(int faction) => Faction2RoleDict.GetValueOrDefault(faction);

    /// <summary>Returns the faction that has a role, or -1 if there is none.</summary>
    public int GetRoleFaction(RoleType role)
    {
        foreach (var (faction, current) in Faction2RoleDict)
            if (current == role) return faction;
        return -1;
    }

    /// <summary>
    /// Returns the side whose spawn points a faction uses. They belong to the roles, because one group of them is closer to the bomb sites.
    /// </summary>
    public int GetSpawnSide(int faction) => GetRoleType(faction) switch
    {
        RoleType.T => InfoTeamC4.DefaultTFaction,
        RoleType.CT => InfoTeamC4.DefaultCTFaction,
        _ => faction,
    };

    public void SetRoleFaction(RoleType role, int faction) => Faction2RoleDict[faction] = role;

    public void ExchangeRole()
    {
        foreach (var faction in Faction2RoleDict.Keys.ToArray())
            Faction2RoleDict[faction] = Faction2RoleDict[faction] switch
            {
                RoleType.T => RoleType.CT,
                RoleType.CT => RoleType.T,
                var none => none,
            };
    }

    /// <summary>Returns the bomb that a character carries, or null.</summary>
    public AccessoryC4Entity? GetBomb(CharacterEntity character) => FindAccessory(character, InfoTeamC4.C4ClassID) as AccessoryC4Entity;

    /// <summary>Returns a character's tool for disarming the bomb, or null.</summary>
    public AccessoryEntity? GetTool(CharacterEntity character) => FindAccessory(character, InfoTeamC4.ToolClassID) as AccessoryEntity;

    GameEntity? FindAccessory(CharacterEntity character, int classId)
    {
        foreach (var id in character.AccessoryList)
            if (GetEntity(id) is { } accessory && accessory.Info.ClassId == classId) return accessory;
        return null;
    }

    /// <summary>Returns the seconds until a character respawns.</summary>
    public float GetReliveTime(CharacterEntity character) =>
        InfoTeamC4.GetReliveTime(GetRoleType(character.Faction)) + ReliveTimeDict.GetValueOrDefault(character.Id);

    /// <summary>Makes the character's next respawn take longer.</summary>
    public void AddReliveTime(CharacterEntity character) => ReliveTimeDict[character.Id] =
        ReliveTimeDict.GetValueOrDefault(character.Id) + InfoTeamC4.GetReliveTimeAdd(GetRoleType(character.Faction));

    public void ClearReliveTime() => ReliveTimeDict.Clear();

    public void FirePlaceC4(IWorldObject bomb, long placeTime) => OnPlaceC4?.Invoke(bomb, placeTime);
    public void FireDisposeC4() => OnDisposeC4?.Invoke();
    public void FireExchangeRole() => OnExchangeRole?.Invoke();

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref MatchStartTime);
        w.Dict(ref ReliveTimeDict, Codecs.Int32, Codecs.Float);
        w.Dict(ref Faction2RoleDict, Codecs.Int32, Codecs.Int32);
    }
}
