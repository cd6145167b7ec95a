/*
 * Adds the bomb to the interface of a mode with rounds: messages, icons for worn accessories, a
 * progress slider and a respawn countdown. Events of the game drive the messages and the sign of a
 * ticking bomb, while events of the local character's action agent drive the icons and the slider.
 * MeUpdate moves the second group of subscriptions from the previous character to the current one.
 * ActionStartHandler starts the slider's routine and ActionEndHandler stops it, but StartOperate
 * also hides the slider by itself once the time is up.
 */
using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of the bomb mode: bandits carry a bomb to the bath, and guards try to disarm it. The teams swap roles every two rounds.
/// </summary>
public sealed class GameTeamC4UI : GameTeamArenaUI
{
    /// <summary>Icons that are shown while the player's character carries the bomb, or the tool to disarm it.</summary>
    public SceneObject myC4Icon, myToolIcon;

    /// <summary>Progress of placing or disarming the bomb.</summary>
    public Slider myOperateSlider;

    /// <summary>Shown while the character places or disarms the bomb.</summary>
    public SceneObject? myPlacing, myDisposing;
    public UISound? myDisposedSound;

    /// <summary>Shown while the bomb is ticking.</summary>
    public SceneObject? myPlaceText;
    public CountdownUI myDieCountdown;

    /// <summary>
    /// The latest StartOperate, kept so that a new action or the end of the action can stop it.
    /// </summary>
    Routine? progressRoutine;

    static GameTeamC4 GameC4 => (GameTeamC4)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(GameC4, nameof(GameC4.OnPlaceC4), () => ShowBombState("msg_place_c4", true));
        this.Listen(GameC4, nameof(GameC4.OnDisposeC4), () =>
        {
            myDisposedSound?.Play();
            ShowBombState("msg_dispose_c4", false);
        });
        this.Listen(GameC4, nameof(GameC4.OnExchangeRole), () => ShowMessage("msg_will_exchange_role"));
        // A bomb placed before the player joined raised its event too early for the listener
        // above, so the state is read directly.
        myPlaceText?.Active = AccessoryC4.TickingBomb != null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        // Otherwise actions of the previous character would still change the icons and the slider.
        this.StopListening(previous?.myActionAgent);
        base.MeUpdate(previous, current);
        if (current?.myCharacterEntity is not { } me) return;
        (myC4Icon.Active, myToolIcon.Active) = (GameC4.GetBomb(me) != null, GameC4.GetTool(me) != null);
        // The bomb may have been put on before the listeners below exist, so its message is shown
        // here as well as in ShowAccessoryIcon.
        if (myC4Icon.Active) ShowMessage("msg_pick_c4");
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStartHandler);
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEndHandler);
    }

    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        base.CharacterDieHandler(me, killer);
        if (!GameC4.InfoTeamC4.CanRelive) return;
        myDieCountdown.Obj.Active = true;
        // The cast drops the fraction: 4.8 seconds start the countdown at 4.
        myDieCountdown.StartCountdown((int)me.GetRespawnSeconds(GameC4.GetReliveTime(me.myCharacterEntity!)));
    }

    protected override void CharacterReliveHandler(MyCharacter me)
    {
        base.CharacterReliveHandler(me);
        if (GameC4.InfoTeamC4.CanRelive) myDieCountdown.Obj.Active = false;
    }

    protected override void StartMatchEventHandler()
    {
        base.StartMatchEventHandler();
        // Clears the sign in case the last round ended with the bomb still placed.
        myPlaceText?.Active = false;
    }

    void ShowBombState([TextKey] string textKey, bool isPlaced)
    {
        ShowMessage(textKey);
        myPlaceText?.Active = isPlaced;
    }

    void ActionStartHandler(SceneObject obj, BaseAction action)
    {
        switch (action.myType)
        {
            case MyActionType.WearAccessory: ShowAccessoryIcon(action, true); break;
            case MyActionType.PlaceC4 or MyActionType.DisposeC4:
                // Two routines would both write to the slider, so the earlier one is stopped
                // first.
                progressRoutine?.Stop();
                myPlacing?.Active = action.myType == MyActionType.PlaceC4;
                myDisposing?.Active = action.myType == MyActionType.DisposeC4;
                progressRoutine = Run(StartOperate(action.myEntity.StartTime, ((StatusActionEntity)action.myEntity).Time));
                break;
        }
    }

    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak)
    {
        // The action may be null. Then no case matches and nothing changes.
        switch (action?.myType)
        {
            case MyActionType.WearAccessory: ShowAccessoryIcon(action, false); break;
            case MyActionType.PlaceC4 or MyActionType.DisposeC4:
                // An action that is broken off ends before StartOperate has hidden the slider, so
                // the routine is stopped and the slider hidden here.
                progressRoutine?.Stop();
                myOperateSlider.Obj.Active = false;
                break;
        }
    }

    void ShowAccessoryIcon(BaseAction action, bool isWorn)
    {
        // The action holds only the accessory's id, so the accessory is looked up to learn its
        // class.
        if (action.myEntity is not WearAccessoryActionEntity wear || GameC4.GetEntity(wear.AccessoryId) is not { } accessory) return;
        var isBomb = accessory.Info.ClassId == GameC4.InfoTeamC4.C4ClassID;
        // Accessories other than the bomb and the tool have no icon here.
        if (!isBomb && accessory.Info.ClassId != GameC4.InfoTeamC4.ToolClassID) return;
        (isBomb ? myC4Icon : myToolIcon).Active = isWorn;
        if (isWorn) ShowMessage(isBomb ? "msg_pick_c4" : "msg_pick_tool");
    }

    /// <summary>
    /// Fills the slider by the time since startTime rather than by counting frames, so a late start
    /// still shows the right progress: 2 of 5 seconds elapsed give 0.4.
    /// </summary>
    IEnumerator StartOperate(long startTime, float seconds)
    {
        myOperateSlider.Obj.Active = true;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(startTime);
        while (elapsed <= seconds)
        {
            myOperateSlider.Value = elapsed / seconds;
            yield return null;
            elapsed = TimeManager.Instance.CalcTimeElapsed(startTime);
        }
        myOperateSlider.Obj.Active = false;
    }
}
