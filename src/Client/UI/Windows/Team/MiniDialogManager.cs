/*
 * Turns each OnAskTeamSit event into a yes/no dialog that names the asking player, and starts the
 * seat switch only on a yes.
 */
using Engine;

namespace Client;

/// <summary>Asks the player when a team member would like to swap seats.</summary>
public sealed class MiniDialogManager : Component
{
    [TextKey] public const string ASKED_TEAM_SIT_TEXT = "asked_team_sit";

    protected override void WhenStarted() => this.Listen(TeamManager.Instance, nameof(TeamManager.OnAskTeamSit), (int playerId) =>
    {
        // Without a team, or with an id that matches no member, no question appears.
        if (MeManager.MainTeam?.FindPlayerInfo(playerId) is not { } member) return;
        var question = LanguageManager.Instance.FormatText(ASKED_TEAM_SIT_TEXT, DisplayName.Of(member.Name));
        MiniDialog.Instance?.Show(question, yes =>
        {
            if (yes) OperPlayerTeamSwitch.DoOperation(playerId);
        });
    });
}
