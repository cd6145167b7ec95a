using Common;
using Engine;

namespace Client;

/// <summary>An invitation to another player's team.</summary>
public sealed class InvitePanel : Component
{
    public Button myAcceptBtn, myRejectBtn;
    public Text myContent;

    int myTeamID, myInviterId;

    public static void Popup(string gameName, TeamPlayerInfo playerInfo, int teamID) =>
        WindowManager.Open<InvitePanel>().Fill(gameName, playerInfo, teamID);

    public void Fill(string gameName, TeamPlayerInfo playerInfo, int teamID)
    {
        var texts = LanguageManager.Instance;
        myContent.Content = texts.FormatText("invite_join_message", DisplayName.Of(playerInfo.Name), texts.GetText(gameName));
        (myTeamID, myInviterId) = (teamID, playerInfo.PlayerId);
    }

    protected override void WhenCreated()
    {
        myRejectBtn.Clicked += () =>
        {
            TeamManager.Instance.DeclinedInvitations.Add(myInviterId);
            WindowManager.Instance.Close(Obj);
        };
        myAcceptBtn.Clicked += () =>
        {
            var teamId = myTeamID;
            DrawPanel.AskToSaveBefore(() =>
            {
                WindowManager.Instance.CloseAll();
                if (TeamManager.CheckCanJoin()) TeamManager.Join(teamId);
            });
        };
    }
}
