/*
 * Adds a respawn countdown to a player's row. The base Init already calls the ShowOut override, so
 * a player who is out when the row is made gets a countdown at once.
 */
using Common;
using Engine;

namespace Client;

/// <summary>A player's entry, with a countdown to their respawn.</summary>
public sealed class C4PlayerItemUI : ArenaPlayerItemUI
{
    public CountdownUI myCountdown;

    public override void Init(MyCharacter character)
    {
        base.Init(character);
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnGameComplete), () => { myCountdown.Enabled = false; });
    }

    protected override void ShowOut(bool isOut)
    {
        base.ShowOut(isOut);
        var game = (GameTeamC4)MeManager.MainGame!;
        // In a mode without respawns the countdown stays hidden even while the player is out.
        myCountdown.Obj.Active = isOut && game.InfoTeamC4.CanRelive;
        if (myCountdown.Obj.Active)
            myCountdown.StartCountdown((int)Character!.GetRespawnSeconds(game.GetReliveTime(Character.myCharacterEntity!)));
    }
}
