namespace Common;

/// <summary>One side plants a bomb, the other defends. The sides change their roles.</summary>
public class GameTeamC4 : GameTeamMatch
{
    /// <summary>Gets the bomb's object and the time of the placing.</summary>
    public event Action<IWorldObject, long>? OnPlaceC4;
    public event Action? OnDisposeC4, OnExchangeRole;

    public long MatchStartTime;
    /// <summary>How many seconds longer each character has to wait by now until it comes back.</summary>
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

    /// <summary>The faction that has a role, or -1.</summary>
    public int GetRoleFaction(RoleType role)
    {
        foreach (var (faction, its) in Faction2RoleDict)
            if (its == role) return faction;
        return -1;
    }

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

    /// <summary>The bomb that a character carries.</summary>
    public AccessoryC4Entity? GetBomb(CharacterEntity character) => FindAccessory(character, InfoTeamC4.C4ClassID) as AccessoryC4Entity;

    /// <summary>The tool of a character for disarming the bomb.</summary>
    public AccessoryEntity? GetTool(CharacterEntity character) => FindAccessory(character, InfoTeamC4.ToolClassID) as AccessoryEntity;

    GameEntity? FindAccessory(CharacterEntity character, int classId)
    {
        foreach (var id in character.AccessoryList)
            if (GetEntity(id) is { } accessory && accessory.Info.ClassId == classId) return accessory;
        return null;
    }

    /// <summary>The seconds until a character comes back.</summary>
    public float GetReliveTime(CharacterEntity character) =>
        InfoTeamC4.GetReliveTime(GetRoleType(character.Faction)) + ReliveTimeDict.GetValueOrDefault(character.Id);

    /// <summary>Makes the next wait of a character longer.</summary>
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
