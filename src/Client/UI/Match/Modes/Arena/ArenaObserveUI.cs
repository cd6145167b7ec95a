using Common;
using Engine;

namespace Client;

/// <summary>
/// Lets a knocked-out player watch a team mate until the respawn. Enemies are included only when no team mate is left standing.
/// </summary>
public sealed class ArenaObserveUI : ObserveUI
{
    /// <summary>The portrait of the local player's toy.</summary>
    public Image? myFace;

    protected override List<CharacterEntity> Candidates
    {
        get
        {
            var all = MyGame.Instance!.myCharacters;
            if (myCanSeeEnermy || MyGame.AllFriendDie()) return all;
            return all.FindAll(static character => character.Faction == MeManager.Faction);
        }
    }

    /// <summary>Starts watching after the local player's toy was knocked out.</summary>
    public void Open(MyGameObject? killer)
    {
        Obj.Active = true;
        Init(killer?.myEntity?.Id ?? 0);
    }

    /// <summary>Stops watching when the local player's toy returns. Does nothing if the player isn't watching.</summary>
    public void Close()
    {
        if (!Obj.Active) return;
        StopObserve();
        Obj.Active = false;
    }

    public void Init(int killerId)
    {
        this.StopRoutines();
        myFace?.Sprite = ResourceManager.LoadSprite(MeManager.MainCharacterEntity!.Info.Icon);
        myNameText?.Content = MeRelivePanel.GetKillerText(GameObjectManager.Instance?.GetObject(killerId));
        myObserveId = FindNextLivePlayer(0);
        if (myObserveId > 0) this.After(mySwitchCameraTime, () => StartObserve(myObserveId));
    }

    protected override int FindNextLivePlayer(int current) =>
        base.FindNextLivePlayer(current < 1 ? MeManager.MainCharacterEntity!.Id : current);
}
