using Common;
using Engine;

namespace Client;

/// <summary>An invitation to another player's team. Invitations from several players are shown one after another.</summary>
public sealed class InvitePanel : Component
{
    public Button myAcceptBtn, myRejectBtn;
    public Text myContent;

    int myTeamID;

    /// <summary>The player whose invitation is shown, or 0 if the window is closed.</summary>
    int myInviterId;

    /// <summary>Invitations that are shown after the current one, at most one from each player.</summary>
    readonly List<(string GameName, TeamPlayerInfo Inviter, int TeamId)> myNextInvitations = [];

    public static void Popup(string gameName, TeamPlayerInfo playerInfo, int teamID)
    {
        var panel = WindowManager.Open<InvitePanel>();
        if (panel.myInviterId == 0 || panel.myInviterId == playerInfo.PlayerId) panel.Fill(gameName, playerInfo, teamID);
        else
        {
            panel.myNextInvitations.RemoveAll(next => next.Inviter.PlayerId == playerInfo.PlayerId);
            panel.myNextInvitations.Add((gameName, playerInfo, teamID));
        }
    }

    public void Fill(string gameName, TeamPlayerInfo playerInfo, int teamID)
    {
        var texts = LanguageManager.Instance;
        myContent.Content = texts.FormatText("invite_join_message", DisplayName.Of(playerInfo.Name), texts.GetText(gameName));
        (myTeamID, myInviterId) = (teamID, playerInfo.PlayerId);
    }

    public void OnClose()
    {
        myInviterId = 0;
        myNextInvitations.Clear();
    }

    protected override void WhenCreated()
    {
        // Two friends can invite each other. Once one has accepted, the other invitation leads to a room that no longer exists.
        var team = TeamManager.Instance;
        this.Listen(team, nameof(team.OnTeamJoin), (TeamPlayerInfo guest, int _, int _) =>
        {
            myNextInvitations.RemoveAll(next => next.Inviter.PlayerId == guest.PlayerId);
            if (guest.PlayerId == myInviterId) CloseAndShowNext();
        });
        // After a lost connection, the server repeats the latest invitations, even if the player has already accepted one.
        this.Listen(team, nameof(team.OnTeamCreate), () =>
        {
            var joinedId = MeManager.MainTeam!.Id;
            myNextInvitations.RemoveAll(next => next.TeamId == joinedId);
            if (myInviterId != 0 && myTeamID == joinedId) CloseAndShowNext();
        });
        myRejectBtn.Clicked += () =>
        {
            TeamManager.Instance.DeclinedInvitations.Add(myInviterId);
            CloseAndShowNext();
        };
        myAcceptBtn.Clicked += () =>
        {
            var teamId = myTeamID;
            DrawPanel.AskToSaveBefore(() =>
            {
                var showNext = PrepareNext();
                WindowManager.Instance.CloseAll();
                if (TeamManager.CheckCanJoin()) TeamManager.Join(teamId, showNext);
            });
        };
    }

    void CloseAndShowNext()
    {
        var showNext = PrepareNext();
        WindowManager.Instance.Close(Obj);
        showNext();
    }

    /// <summary>Returns an action that shows the remaining invitations, because the window forgets them when it closes.</summary>
    Action PrepareNext()
    {
        var invitations = myNextInvitations.ToArray();
        return () =>
        {
            foreach (var (gameName, inviter, teamId) in invitations) Popup(gameName, inviter, teamId);
        };
    }
}
