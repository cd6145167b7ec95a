using Common;
using Engine;

namespace Client;

/// <summary>The player's team mates with the characters they have chosen.</summary>
public sealed class PrepareCharacterGrid : Component
{
    readonly Dictionary<int, SceneObject> myIconDict = [];

    public SceneObject mySlot, myIconPrefab;

    /// <summary>The background, shown only if there are team mates.</summary>
    public SceneObject? myGround;

    protected override void WhenEnabled()
    {
        foreach (var icon in myIconDict.Values) icon.DestroyNow();
        myIconDict.Clear();
        var me = MeManager.Instance;
        foreach (var player in me.GamePlayerList) Instance_OnGamePlayerAdd(player);
        this.Listen(me, nameof(me.OnGamePlayerAdd), Instance_OnGamePlayerAdd);
        this.Listen(me, nameof(me.OnGamePlayerRemove), Instance_OnGamePlayerRemove);
        ShowGround();
    }

    void Instance_OnGamePlayerAdd(GamePlayerInfo player)
    {
        if (player.Faction != MeManager.Faction || player.PlayerId == MeManager.MainPlayer?.Id) return;
        var icon = UIUtils.Instantiate(myIconPrefab, mySlot);
        icon.Get<PrepareCharacterIcon>()!.Init(player);
        myIconDict[player.PlayerId] = icon;
        ShowGround();
    }

    void Instance_OnGamePlayerRemove(GamePlayerInfo player)
    {
        if (myIconDict.Remove(player.PlayerId, out var icon)) icon.Destroy();
        ShowGround();
    }

    void ShowGround() => myGround?.Active = myIconDict.Count > 0;
}
