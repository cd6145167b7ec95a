/*
 * Runs one countdown for two purposes: the round in white and the bomb in its own colour. Both
 * handlers go through Start, which works out the rest from a start time, so a player who joins
 * late sees the time that is left. Stop disables the countdown until the next Start.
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
        // Comes after the round's countdown, so that a ticking bomb replaces it.
        if (AccessoryC4.TickingBomb is { PlacedTime: { } since } bomb) PlaceC4Handler(bomb, since);
        this.Listen(Game, nameof(Game.StartMatchEvent), StartMatchHandler);
        this.Listen(Game, nameof(Game.OnPlaceC4), PlaceC4Handler);
        // The countdown must not be heard while the shops are open.
        this.Listen(Game, nameof(Game.MatchEndEvent), Stop);
        this.Listen(Game, nameof(Game.OnGameComplete), Stop);
    }

    void StartMatchHandler(long startTime) => Start(Base.Colour.White, Game.InfoTeamC4.MatchTime, Game.MatchStartTime);

    void PlaceC4Handler(IWorldObject bomb, long placeTime) =>
        Start(myBombColour, ((AccessoryC4Info)bomb.Entity!.Info).ExplosionTime, placeTime);

    void Start(Base.Colour colour, float seconds, long startTime)
    {
        myCountdownUI.Enabled = true;
        myCountdownUI.myText.Colour = colour;
        // With 90 seconds in total and 12.5 elapsed, 77.5 remain and the countdown starts at 77.
        myCountdownUI.StartCountdown((int)(seconds - TimeManager.Instance.CalcTimeElapsed(startTime)));
    }

    void Stop() => myCountdownUI.Enabled = false;
}
