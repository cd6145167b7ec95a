using Common;
using Engine;

namespace Client;

/// <summary>
/// The interface of the free-for-all mode. Players who are knocked out during the day respawn; at night they can only watch.
/// </summary>
public sealed class GameFreeFightUI : GameUI
{
    public CountdownUI myCountdowUI;

    /// <summary>Says whether it is day or night, or after a tie at dawn, what decides the match.</summary>
    public Text myDayNightText;
    public Base.Colour myDayColour = Base.Colour.White, myNightColour = Base.Colour.White;
    public ArenaObserveUI myObserveUI;
    public UISound? myNightSound;

    /// <summary>Whether the match continues after dawn, because two toys are equally rich.</summary>
    bool isOvertime;

    static GameFreeFight Game => (GameFreeFight)MeManager.MainGame!;
    static MyGameFreeFight? myGame => MyGame.Instance as MyGameFreeFight;

    public override void Init()
    {
        base.Init();
        if (myGame is { } scene) this.Listen(scene, nameof(scene.OnDaytimeChanged), DaytimeChangedHandler);
        this.WhenLanguageChanges(ShowTime);
        ShowTime();
        this.Listen(Game, nameof(Game.OnGameComplete), () => { myCountdowUI.Enabled = false; });
        var info = Game.InfoFreeFight;
        var untilDawn = info.DayTime + info.NightTime - TimeManager.Instance.CalcTimeElapsed(Game.StartTime);
        this.After(MathF.Max(0, untilDawn) + MatchClock.EndGraceSeconds, BeginOvertime);
    }

    void BeginOvertime()
    {
        if (MeManager.MainGame is not { End: false }) return;
        isOvertime = true;
        ShowTime();
    }

    protected override float ReliveTime => myGame?.IsNight == true ? 0 : Game.InfoFreeFight.ReliveTime;

    void ShowTime()
    {
        var info = Game.InfoFreeFight;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(Game.StartTime);
        var isNight = elapsed >= info.DayTime || myGame?.IsNight == true;
        myDayNightText.Content = LanguageManager.Instance.GetText(
            isOvertime ? "next_wins" : isNight ? "free_fight_night" : "free_fight_day");
        myCountdowUI.myText.Colour = isNight ? myNightColour : myDayColour;
        var end = isNight ? info.DayTime + info.NightTime : info.DayTime;
        myCountdowUI.StartCountdown((int)Math.Max(0, end - elapsed));
    }

    void DaytimeChangedHandler()
    {
        ShowTime();
        myNightSound?.Play();
        ShowMessage("msg_night");
        ShowMessage("msg_night_rule");
    }

    protected override void HandleOnGameComplete(int winFaction)
    {
        base.HandleOnGameComplete(winFaction);
        // If all toys but the richest are knocked out at night, the match ends before dawn, because nobody can overtake it.
        var others = Game.GetEntities<CharacterEntity>().Where(toy => toy.Faction != winFaction);
        var isDecided = myGame?.IsNight == true && others.All(static toy => toy.Hp <= 0);
        if (isDecided) Scenes.Find<GameEndPanel>()?.ShowReason("free_fight_decided");
    }

    protected override void CharacterDieHandler(MyCharacter me, MyGameObject? killer)
    {
        base.CharacterDieHandler(me, killer);
        if (myGame?.IsNight == true) myObserveUI.Open(killer);
    }

    protected override void CharacterReliveHandler(MyCharacter me) => myObserveUI.Close();
}
