using Common;
using Engine;

namespace Client;

/// <summary>An invitation to another player's team. A new invitation replaces the previous one.</summary>
public sealed class InvitePanel : Component
{
    public Button myAcceptBtn, myRejectBtn;
    public Text myContent;

    int myTeamID, inviterId;

    public static void Popup(string gameName, TeamPlayerInfo playerInfo, int teamID) =>
        WindowManager.Open<InvitePanel>().Fill(gameName, playerInfo, teamID);

    public void Fill(string gameName, TeamPlayerInfo playerInfo, int teamID)
    {
        var texts = LanguageManager.Instance;
        myContent.Content = texts.FormatText("invite_join_message", DisplayName.Of(playerInfo.Name), texts.GetText(gameName));
        (myTeamID, inviterId) = (teamID, playerInfo.PlayerId);
    }

    protected override void WhenCreated()
    {
        myRejectBtn.Clicked += Close;
        myAcceptBtn.Clicked += () =>
        {
            // Another invitation may arrive while the player decides whether to save a drawing.
            var teamId = myTeamID;
            DrawPanel.AskToSaveBefore(() =>
            {
                WindowManager.Instance.CloseAll();
                TeamManager.Join(teamId);
            });
        };
    }

    protected override void WhenEnabled()
    {
        // Two friends can invite each other. Once one has accepted, the other invitation leads to a room that no longer exists.
        var team = TeamManager.Instance;
        this.Listen(team, nameof(team.OnTeamJoin), (TeamPlayerInfo guest, int _, int _) =>
        {
            if (guest.PlayerId == inviterId) Close();
        });
        // After a lost connection, the server repeats the latest invitations, even if the player has already accepted one.
        this.Listen(team, nameof(team.OnTeamCreate), () =>
        {
            if (MeManager.MainTeam?.Id == myTeamID) Close();
        });
    }

    void Close() => WindowManager.Instance.Close(Obj);
}
