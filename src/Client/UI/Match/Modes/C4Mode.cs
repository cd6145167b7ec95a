/*
 * Provides the parts of the bomb mode's interface that show time, objective, roles and respawns.
 * They don't call each other; what they share is the game in MeManager.MainGame, which must be a
 * GameTeamC4 when their Init runs. Init subscribes to the game's events and also displays the
 * present state, so that joining in mid-round works. GameTimePanel and BombObjectiveText follow
 * the bomb, while C4PlayerPanel and C4PlayerItemUI extend the general player list and its rows.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The remaining time of the round or, once the bomb is ticking, until the explosion.</summary>
public sealed class GameTimePanel : GameUIBase
{
    public CountdownUI myCountdownUI;
    public Base.Colour myBombColour = new(1, 0, 0, 1);

    static GameTeamC4 Game => (GameTeamC4)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        myCountdownUI.Init((int)Game.InfoTeamC4.MatchTime);
        if (Game.IsStarted) StartMatchHandler(Game.MatchStartTime);
        // A bomb that is already ticking takes over the countdown just started for the round.
        // Without a PlacedTime the pattern doesn't match and the round's time stays.
        if (AccessoryC4.TickingBomb is { PlacedTime: { } since } bomb) PlaceC4Handler(bomb, since);
        this.Listen(Game, nameof(Game.StartMatchEvent), StartMatchHandler);
        this.Listen(Game, nameof(Game.OnPlaceC4), PlaceC4Handler);
        // The countdown must not be heard while the shops are open.
        this.Listen(Game, nameof(Game.MatchEndEvent), Stop);
        this.Listen(Game, nameof(Game.OnGameComplete), Stop);
    }

    void StartMatchHandler(long startTime) => Start(Base.Colour.White, Game.InfoTeamC4.MatchTime, Game.MatchStartTime);

    /// <summary>
    /// The duration comes from the placed bomb itself, so its entity must exist and have an
    /// AccessoryC4Info.
    /// </summary>
    void PlaceC4Handler(IWorldObject bomb, long placeTime) =>
        Start(myBombColour, ((AccessoryC4Info)bomb.Entity!.Info).ExplosionTime, placeTime);

    /// <summary>
    /// Turns a total and a start time into the seconds that remain, cut to a whole number: 40 in
    /// total with 3.2 elapsed leave 36.8, so the countdown starts at 36.
    /// </summary>
    void Start(Base.Colour colour, float seconds, long startTime)
    {
        // Stop may have disabled the countdown at the end of the last round.
        myCountdownUI.Enabled = true;
        myCountdownUI.myText.Colour = colour;
        myCountdownUI.StartCountdown((int)(seconds - TimeManager.Instance.CalcTimeElapsed(startTime)));
    }

    void Stop() => myCountdownUI.Enabled = false;
}

/// <summary>Tells the player's team what to do about the bomb.</summary>
public sealed class BombObjectiveText : GameUIBase
{
    public MultiLanguageText myWords;

    static GameTeamC4 Game => (GameTeamC4)MeManager.MainGame!;

    public override void Init()
    {
        base.Init();
        this.Listen(Game, nameof(Game.StartMatchEvent), () => ShowObjective(isTicking: false));
        this.Listen(Game, nameof(Game.OnPlaceC4), () => ShowObjective(isTicking: true));
        this.Listen(Game, nameof(Game.OnDisposeC4), () => ShowObjective(isTicking: false));
        this.Listen(Game, nameof(Game.OnExchangeRole), () => ShowObjective(isTicking: false));
        // OnPlaceC4 may have been raised before this listener existed, so the bomb is looked up
        // directly.
        ShowObjective(isTicking: AccessoryC4.TickingBomb != null);
    }

    /// <summary>Hides the text between two rounds, when there is nothing to do.</summary>
    protected override void EachFrame() => myWords.Obj.Get<Text>()!.Enabled = MeManager.MainGame is GameTeamC4 { IsStarted: true };

    /// <summary>
    /// Combines the bomb's state with the local team's role, which is read on each call because the
    /// teams swap roles. A guard sees bath_guard until the bomb ticks and bomb_stop from then on.
    /// </summary>
    void ShowObjective(bool isTicking)
    {
        var isGuard = Game.GetRoleType(MeManager.Faction) == RoleType.CT;
        myWords.Show((isTicking, isGuard) switch
        {
            (true, true) => "bomb_stop",
            (true, false) => "bomb_defend",
            (false, true) => "bath_guard",
            (false, false) => "bath_bomb",
        });
    }
}

/// <summary>All players, and the roles of both teams.</summary>
public sealed class C4PlayerPanel : ArenaPlayerPanel
{
    public Text mySelfText, myEnermyText;

    public override void Init()
    {
        base.Init();
        var game = (GameTeamC4)MeManager.MainGame!;
        this.Listen(game, nameof(game.OnExchangeRole), RefreshName);
        // The names are plain strings from GetText, so they must be fetched again in the new
        // language.
        this.WhenLanguageChanges(RefreshName);
        RefreshName();
    }

    void RefreshName()
    {
        // Only the local team's role is read; the opponents get the other name.
        var isGuard = ((GameTeamC4)MeManager.MainGame!).GetRoleType(MeManager.Faction) == RoleType.CT;
        var (guards, bandits) = (LanguageManager.Instance.GetText("name_ct"), LanguageManager.Instance.GetText("name_t"));
        (mySelfText.Content, myEnermyText.Content) = isGuard ? (guards, bandits) : (bandits, guards);
    }
}

/// <summary>A player's entry, with a countdown to their respawn.</summary>
public sealed class C4PlayerItemUI : ArenaPlayerItemUI
{
    public CountdownUI myCountdown;

    public override void Init(MyCharacter character)
    {
        // This calls ShowOut, so the countdown may already be running when the listener below is
        // added.
        base.Init(character);
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnGameComplete), () => { myCountdown.Enabled = false; });
    }

    protected override void ShowOut(bool isOut)
    {
        base.ShowOut(isOut);
        var game = (GameTeamC4)MeManager.MainGame!;
        // Also hides the countdown when the player returns, because isOut is then false.
        myCountdown.Obj.Active = isOut && game.InfoTeamC4.CanRelive;
        if (myCountdown.Obj.Active)
            myCountdown.StartCountdown(Character!.GetRespawnSeconds(game.GetReliveTime(Character.myCharacterEntity!)));
    }
}
