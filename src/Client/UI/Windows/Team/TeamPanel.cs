using Common;
using Engine;

namespace Client;

/// <summary>
/// The value of a toggle in the team's room: 0 for a public room, 1 for a private one. Players can join both with the room's number. The
/// buttons that add robots only appear in a private room.
/// </summary>
public sealed class GameModeToken : Component
{
    public int myGameMode;
}

/// <summary>The room of the player's team, with its seats and everything that can be done before the match.</summary>
public sealed class TeamPanel : Component
{
    /// <summary>The maximum number of seats on each side.</summary>
    const int MaxSeats = 16;

    /// <summary>The template of a seat for each side. The first one is also used for sides without a template.</summary>
    public List<TeamCharacterItem> myTeamCharacterItemPrefabList;
    public Text myTitleText;
    public Text? myTeamIDText;
    public Button myCloseBtn, myStartBtn, myPublishRoomIDBtn;
    public Button? myQRCodeBtn;

    /// <summary>Contains the start button. Shown only to the leader.</summary>
    public SceneObject myStartObj;

    /// <summary>The leader's name. Shown to all other members.</summary>
    public Text? myLeaderText;

    /// <summary>Shows the number of taken seats and of all seats.</summary>
    public Text? myCountText;

    /// <summary>A row of seats for each side.</summary>
    public List<SceneObject> myGridList;

    /// <summary>The row of seats if there is only one side.</summary>
    public SceneObject myCenterGrid;

    /// <summary>A button for each row.</summary>
    public List<Button> myAddRobotBtnList = [];

    /// <summary>Replaces the buttons of the rows if there is only one row.</summary>
    public Button? myAddAloneBtn;

    public TeamModeArrows? myModeArrows;

    /// <summary>The choice between a public and a private room. Its toggles have a <see cref="GameModeToken"/>.</summary>
    public ToggleGroupDispatcher myGameModeToggleDispatcher;
    public SceneObject? myPrivateBG, mySearchBG;

    public TeamSubMenu mySubMenu;
    public ChatSenderUI? myChatSenderUI;
    public ChatBtn? myChatBtn;
    public ChatMonitorPanel? myChatMonitorPanel;

    /// <summary>The question that is asked before the player leaves other members behind.</summary>
    [TextKey] public string myCloseText = "msg_leave_team";

    readonly Dictionary<int, List<TeamCharacterItem>> myCharacterItemList = [];
    Team myTeam;

    /// <summary>Whether the local player leads the team.</summary>
    public bool IsLeader => MeManager.MainPlayer is { } player && myTeam.TeamLeaderId == player.Id;

    /// <summary>The value of the selected <see cref="GameModeToken"/>.</summary>
    int GameMode => myTeam.IsPrivate ? 1 : 0;

    static LanguageManager Texts => LanguageManager.Instance;
    IEnumerable<TeamRow> Rows => myTeam.RowList.OfType<TeamRow>();
    IEnumerable<TeamPlayerInfo> Members => Rows.SelectMany(row => row.PlayerDict.Values).OfType<TeamPlayerInfo>();

    public static void Popup(Team team, string window) => WindowManager.Open<TeamPanel>(window).Init(team);

    // ---- showing the team

    public void Init(Team team)
    {
        myTeam = team;
        myTitleText.Content = Texts.GetText(GameManager.Instance.GetGameInfo(team.GameClassId)?.Name ?? "");
        myTeamIDText?.Content = Texts.FormatText("team_id", team.Id);
        RefreshButtons();
        OpenChat(ChatChannelManager.GetTeamChannel(team.Id));
        CloseSubMenu();
        BuildSeats();
    }

    void OpenChat(uint channel)
    {
        myChatBtn?.myChannel = channel;
        myChatSenderUI?.myChannel = channel;
        if (myChatMonitorPanel == null) return;
        myChatMonitorPanel.myChannel = channel;
        myChatMonitorPanel.Refresh();
    }

    void BuildSeats()
    {
        foreach (var seat in myCharacterItemList.Values.SelectMany(seats => seats)) seat.Obj.Destroy();
        myCharacterItemList.Clear();
        TeamRow[] rows = [.. Rows];
        for (var i = 0; i < myGridList.Count; i++) myGridList[i].Active = rows.Length > 1 && i < rows.Length;
        myCenterGrid.Active = rows.Length == 1;
        foreach (var (i, row) in rows.Index()) BuildRow(row, rows.Length > 1 ? myGridList[i] : myCenterGrid);
        UpdateSeatCount();
    }

    void BuildRow(TeamRow row, SceneObject grid)
    {
        List<TeamCharacterItem> seats = [];
        myCharacterItemList[row.Faction] = seats;
        var prefab = myTeamCharacterItemPrefabList.ElementAtOrDefault(row.Faction) ?? myTeamCharacterItemPrefabList[0];
        for (var index = 0; index < Math.Min(row.PlayerCount, MaxSeats); index++)
        {
            var seat = UIUtils.Instantiate(prefab.Obj, grid).Get<TeamCharacterItem>()!;
            seat.Init(row.Faction, index, row.PlayerDict.GetValueOrDefault(index));
            seat.Obj.WhenClicked(() => ClickSeat(seat));
            seats.Add(seat);
        }
    }

    void RefreshSeats()
    {
        foreach (var (faction, seats) in myCharacterItemList)
            if (myTeam.GetRow(faction) is { } row)
                foreach (var seat in seats) seat.Init(faction, seat.myIndex, row.PlayerDict.GetValueOrDefault(seat.myIndex));
        mySubMenu.CloseIfPlayerLeft();
        UpdateSeatCount();
    }

    void UpdateSeatCount()
    {
        myCountText?.Content = $"{Members.Count()}/{Rows.Sum(row => row.PlayerCount)}";
    }

    void RefreshButtons()
    {
        myStartObj.Active = IsLeader;
        if (myLeaderText != null)
        {
            myLeaderText.Obj.Active = !IsLeader;
            var leader = myTeam.FindPlayerInfo(myTeam.TeamLeaderId);
            myLeaderText.Content = Texts.FormatText("team_leader", DisplayName.Of(leader?.Name ?? ""));
        }
        var canAdd = myTeam.IsPrivate && IsLeader;
        var oneRow = myAddAloneBtn != null && myTeam.RowList.Count == 1;
        for (var i = 0; i < myAddRobotBtnList.Count; i++) myAddRobotBtnList[i].Obj.Active = canAdd && !oneRow && i < myTeam.RowList.Count;
        myAddAloneBtn?.Obj.Active = canAdd && oneRow;
        myGameModeToggleDispatcher.Obj.Active = IsLeader;
        myModeArrows?.Init(myTeam, IsLeader);
        foreach (var token in myGameModeToggleDispatcher.Obj.FindAllInChildren<GameModeToken>(includeInactive: true))
            if (token.myGameMode == GameMode) myGameModeToggleDispatcher.CurrentSelect = token.Obj;
        myPrivateBG?.Active = myTeam.IsPrivate;
        mySearchBG?.Active = !myTeam.IsPrivate;
    }

    // ---- changes to the team

    protected override void WhenEnabled()
    {
        var team = TeamManager.Instance;
        this.Listen(team, nameof(team.OnTeamJoin), (TeamPlayerInfo info, int faction, int index) =>
        {
            myCharacterItemList.GetValueOrDefault(faction)?.Find(seat => seat.myIndex == index)?.Init(faction, index, info);
            UpdateSeatCount();
        });
        this.Listen(team, nameof(team.OnTeamLeave), () =>
        {
            RefreshSeats();
            RefreshButtons();
        });
        this.Listen(team, nameof(team.OnTeamSit), RefreshSeats);
        this.Listen(team, nameof(team.OnTeamSwitch), RefreshSeats);
        this.Listen(team, nameof(team.OnKicked), Close);
        this.Listen(team, nameof(team.OnTransfer), () =>
        {
            if (team.GetTeamWindow(MeManager.MainTeam!) == team.GetTeamWindow(myTeam))
            {
                Init(MeManager.MainTeam!);
                return;
            }
            Close();
            team.PopupTeamPanel();
        });
        this.Listen(MeManager.Instance, nameof(MeManager.OnPlayerReset), Close);
    }

    void Close() => WindowManager.Instance.Close(Obj);

    // ---- the player's actions

    protected override void WhenCreated()
    {
        myCloseBtn.Clicked += AskToLeave;
        myStartBtn.Clicked += () => OperPlayerTeamStartGame.DoOperation();
        myPublishRoomIDBtn.Clicked += PublishRoomId;
        myQRCodeBtn?.Clicked += () => QRCodePanel.Popup(QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, myTeam.Id));
        myGameModeToggleDispatcher.myToggleChangedEvent += ChangeMode;
        for (var i = 0; i < myAddRobotBtnList.Count; i++)
        {
            var row = i;
            myAddRobotBtnList[i].Clicked += () => AddRobot(row);
        }
        myAddAloneBtn?.Clicked += () => AddRobot(0);
    }

    void ClickSeat(TeamCharacterItem seat)
    {
        if (seat.IsMe) return;
        if (seat.myPlayerInfo != null)
        {
            if (mySubMenu.IsOpenFor(seat)) CloseSubMenu();
            else ShowSubMenu(seat);
            return;
        }
        CloseSubMenu();
        OperPlayerTeamSit.DoOperation(seat.myIndex, seat.myFaction);
    }

    public void ShowSubMenu(TeamCharacterItem item)
    {
        mySubMenu.Init(this, item);
        mySubMenu.Obj.Active = true;
        mySubMenu.Obj.Position = item.Obj.Position;
        mySubMenu.Obj.LocalPosition += mySubMenu.myOffset;
    }

    public void CloseSubMenu() => mySubMenu.Obj.Active = false;

    /// <summary>Adds a robot to the row of the button or, if it is full, to the next row with a free seat.</summary>
    void AddRobot(int rowIndex)
    {
        CloseSubMenu();
        TeamRow[] rows = [.. Rows];
        for (var i = 0; i < rows.Length; i++)
        {
            if (rows[(rowIndex + i) % rows.Length] is not { IsFull: false } row) continue;
            OperPlayerTeamAddRobot.DoOperation(row.Faction);
            return;
        }
    }

    void ChangeMode(SceneObject? chosen)
    {
        CloseSubMenu();
        if (chosen?.Get<GameModeToken>() is not { } token || token.myGameMode == GameMode) return;
        var mode = MeManager.Instance.SelectedGameInfo?.ClassId ?? myTeam.GameClassId;
        OperPlayerTeamTransfer.DoOperation(mode, token.myGameMode == 1, -1);
    }

    void PublishRoomId()
    {
        CloseSubMenu();
        uint[] channels = [ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel, ChatChannelManager.GetTeamChannel(myTeam.Id)];
        ChatRoomPanel.Popup(channels, Texts.FormatText("publish_room_id", myTeam.Id));
    }

    void AskToLeave()
    {
        if (Members.Count() < 2) Leave();
        else ConfirmDialog.Popup(Texts.GetText(myCloseText), Leave);
    }

    void Leave()
    {
        // The player may have been removed from the team while the question was open.
        if (MeManager.MainTeam != null) OperPlayerTeamLeave.DoOperation();
        CloseSubMenu();
        Close();
    }

    // ---- for buttons and animations of other templates

    /// <summary>Leaves the team, and closes the window in the next frame.</summary>
    public void DelayDoClose()
    {
        OperPlayerTeamLeave.DoOperation();
        CloseSubMenu();
        this.After(0, Close);
    }

    /// <summary>Updates the seats after the local player has taken one.</summary>
    public void MeSit(int index) => RefreshSeats();
}
