using Common;
using Engine;

namespace Client;

/// <summary>
/// Points from the edge of the screen to the player with the most cookies, if that player has at least <see cref="myMinMine"/>.
/// </summary>
public sealed class TeamMimeSideUI : GameUIBase
{
    public ScreenSideUI mySideUI;

    /// <summary>Whether to consider the local player's team instead of the others.</summary>
    public bool myMe;
    public int myMinMine = 4;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is not GameTeamMine { MineRecorder: { } recorder }) return;
        this.Listen(recorder, nameof(recorder.OnDataAdd), UpdateEnemyUI);
        this.Listen(recorder, nameof(recorder.OnDataUpdate), UpdateEnemyUI);
        this.Listen(recorder, nameof(recorder.OnDataRemove), UpdateEnemyUI);
        UpdateEnemyUI();
    }

    void UpdateEnemyUI()
    {
        if (MeManager.MainGame is not GameTeamMine game) return;
        var best = game.MineRecorder.CharacterMineDataDict.Values
            .Where(data => data?.MineCount >= myMinMine)
            .Where(data => (data!.Faction == MeManager.Faction) == myMe)
            .MaxBy(static data => data!.MineCount);
        mySideUI.myFollow = best == null ? null : GameObjectManager.Instance!.GetObject(best.CharacterId)?.Obj;
    }
}
