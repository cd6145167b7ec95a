using Common;
using Engine;

namespace Client;

/// <summary>The number of stars that each player carries, with the local player's team on the left.</summary>
public sealed class TeamStarPanel : Component
{
    readonly Dictionary<int, TeamStarItem> myItemDict = [];
    TeamStarItem? myCompleteItem;

    public SceneObject myItemPrefabMe, myItemPrefabEnemy, mySlotMe, mySlotEnemy;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame is not GameTeamStar game) return;
        foreach (var data in game.StarRecorder.CharacterStarDataDict.Values.ToArray())
            if (data != null) Add(data);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataAdd), Add);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataUpdate), Change);
        this.Listen(game.StarRecorder, nameof(game.StarRecorder.OnDataRemove), Remove);
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Complete);
        Complete(game.CompleteCharacterId);
    }

    void Add(CharacterStarData data)
    {
        if (data.GetCharacter(MeManager.MainGame!) is not { } character) return;
        var (template, slot) = character.Faction == MeManager.Faction ? (myItemPrefabMe, mySlotMe) : (myItemPrefabEnemy, mySlotEnemy);
        var item = UIUtils.Instantiate(template, slot).Get<TeamStarItem>()!;
        item.Init(character, data);
        myItemDict[data.CharacterId] = item;
    }

    void Change(CharacterStarData data) => myItemDict.GetValueOrDefault(data.CharacterId)?.UpdateCount(data);

    void Remove(int characterId)
    {
        if (myItemDict.Remove(characterId, out var item)) item.Obj.Destroy();
    }

    void Complete(int characterId)
    {
        if (myCompleteItem.IsAlive()) myCompleteItem.Complete = false;
        myCompleteItem = myItemDict.GetValueOrDefault(characterId);
        myCompleteItem?.Complete = true;
    }
}
