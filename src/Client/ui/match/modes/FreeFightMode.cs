using Common;
using Engine;

namespace Client;

/// <summary>Everybody for himself. Who is knocked out by day comes back; by night he watches.</summary>
public sealed class GameFreeFightUI : GameUI
{
    public CountdownUI myCountdowUI;

    /// <summary>Day or night.</summary>
    public Text myDayNightText;
    public Base.Colour myDayColour = Base.Colour.White, myNightColour = Base.Colour.White;
    public ArenaObserveUI myObserveUI;
    public UISound? myNightSound;

    static GameFreeFight Game => (GameFreeFight)MeManager.MainGame!;
    static MyGameFreeFight? myGame => MyGame.Instance as MyGameFreeFight;

    public override void Init()
    {
        base.Init();
        if (myGame is { } scene) this.Listen(scene, nameof(scene.OnDaytimeChanged), DaytimeChangedHandler);
        ShowTime();
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous);
        if (now == null) return;
        this.Listen(now, nameof(now.OnDie), MeManager_MainCharacter_OnDie);
        this.Listen(now, nameof(now.OnRelive), MeManager_MainCharacter_OnRelive);
        if (now.myActionAgent.GetActionByType(MyActionType.Die) is { myEntity: DieActionEntity fall }) Watch(fall.SourceInfo?.Id ?? 0);
    }

    void ShowTime()
    {
        var (elapsed, info) = (TimeManager.Instance.CalcTimeElapsed(Game.StartTime), Game.InfoFreeFight);
        var isNight = elapsed >= info.DayTime || myGame?.IsNight == true;
        myDayNightText.Content = LanguageManager.Instance.GetText(isNight ? "free_fight_night" : "free_fight_day");
        myCountdowUI.myText.Colour = isNight ? myNightColour : myDayColour;
        myCountdowUI.StartCountdown((int)Math.Max(0, info.DayTime + (isNight ? info.NightTime : 0) - elapsed));
    }

    void DaytimeChangedHandler()
    {
        ShowTime();
        myNightSound?.Play();
        BattleMsgManager.Instance?.ShowMsg(LanguageManager.Instance.GetText("msg_night"));
    }

    void MeManager_MainCharacter_OnDie(MyCharacter me, MyGameObject? killer)
    {
        if (myGame?.IsNight == true) Watch(killer?.myEntity?.Id ?? 0);
        else MeRelivePanel.Popup(killer, Game.InfoFreeFight.ReliveTime);
    }

    void Watch(int killer)
    {
        if (myGame?.IsNight != true) return;
        myObserveUI.Obj.Active = true;
        myObserveUI.Init(killer);
    }

    void MeManager_MainCharacter_OnRelive(MyCharacter me)
    {
        if (!myObserveUI.Obj.Active) return;
        myObserveUI.StopObserve();
        myObserveUI.Obj.Active = false;
    }
}
