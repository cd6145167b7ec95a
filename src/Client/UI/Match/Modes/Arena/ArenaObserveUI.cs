using Common;
using Engine;

namespace Client;

/// <summary>
/// Lets a knocked-out player watch a team mate until the respawn, starting with a person rather than a robot if possible. Enemies are
/// included only when no team mate is left standing.
/// </summary>
public sealed class ArenaObserveUI : ObserveUI
{
    /// <summary>The portrait of the local player's toy.</summary>
    public Image? myFace;

    /// <summary>How long the watched player hasn't been playing, in seconds.</summary>
    float targetOutSeconds;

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
        var person = Candidates.Find(static toy => !toy.IsRobot && toy != MeManager.MainCharacterEntity && toy.IsPlaying);
        myObserveId = person?.Id ?? FindNextLivePlayer(0);
        if (myObserveId > 0) this.After(mySwitchCameraTime, () => StartObserve(myObserveId));
    }

    /// <summary>Switches to another player if the watched player stays knocked out.</summary>
    protected override void EachFrame()
    {
        var watched = GameObjectManager.Instance?.Find<MyCharacter>(myObserveId);
        if (watched?.myCharacterEntity?.IsPlaying == true)
        {
            targetOutSeconds = 0;
            return;
        }
        targetOutSeconds += Time.Delta;
        if (targetOutSeconds > mySwitchCameraTime && FindNextLivePlayer(myObserveId) > 0) ObserveUIClickHandler();
    }

    protected override int FindNextLivePlayer(int current) =>
        base.FindNextLivePlayer(current < 1 ? MeManager.MainCharacterEntity!.Id : current);
}
