/*
 * Opens a window by name, with sample arguments where it needs some. Open first looks in a table
 * of actions, each of which prepares what its window needs and shows it. A name that isn't in the
 * table goes to PopupInvoker, provided that the window has no required arguments. The actions use
 * the game's shared managers, so the game must be set up before Open is called, and some actions
 * also need a match or the lobby.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Opens windows for tools as the game itself does. Windows that need no arguments are opened by name.</summary>
public static class WindowOpeners
{
    /// <summary>
    /// Building the table opens nothing: each action reads its texts, textures and sample data only
    /// when Open runs it. Names are matched exactly, and a second entry for the same name would
    /// replace the first without an error.
    /// </summary>
    static readonly Dictionary<string, Action> openers = new()
    {
        [WindowName.CHAT_ROOM_PANEL] = () => ChatRoomPanel.Popup([ChatChannelManager.WorldChannel, ChatChannelManager.GMChannel]),
        [WindowName.TEAM_PANEL] = () => OpenRoom(10),
        ["TeamManyPanel"] = () => OpenRoom(17),
        [WindowName.QR_CODE_PANEL] = () => QRCodePanel.Popup(QRCodeUtils.ToQRCode(QRCodeUtils.QR_TEAM, 48213)),
        [WindowName.INVITE_PANEL] = () => InvitePanel.Popup("game_10", new TeamPlayerInfo { Name = "Momo" }, 123),
        [WindowName.MESSAGE_DIALOG] = () => MessageDialog.Popup(LanguageManager.Instance.GetErrText(800)),
        [WindowName.CONFIRM_DIALOG] = () => ConfirmDialog.Popup(LanguageManager.Instance.GetText("msg_leave_team"), null, null),
        [WindowName.RE_ENTER_GAME_PANEL] = () => ReEnterGamePanel.Popup(10),
        [WindowName.BUTTON_3_DIALOG] = () =>
            Button3Dialog.Popup(LanguageManager.Instance.FormatText("msg_sell_kit", 120), null, null),
        [WindowName.ACCOUNT_PANEL] = () => AccountPanel.Popup("Pip", "a password"),
        [WindowName.UPDATE_GAME_PANEL] = () =>
            MessageDialog.Popup(LanguageManager.Instance.GetErrText(203), window: WindowName.UPDATE_GAME_PANEL),
        // A player whom the sample player follows.
        [WindowName.PLAYER_INFO_PANEL] = () => PlayerInfoPanel.Popup(48001),
        [WindowName.BOTTOM_DIALOG] = () => BottomDialogManager.Instance.Popup(21),
        [WindowName.RANK_CHANGE_PANEL] = () => RankChangePanel.Popup(6, 7, 25, 26),
        // An item that the player already owns, a kit and a skin.
        [WindowName.CHEST_REWARD_PANEL] = () =>
            ChestRewardPanel.Popup([new() { Id = 1013, Agiotage = 40 }, new() { Id = 8010 }, new() { Id = 4103 }]),
        // Waits a moment, because the lobby's chest must exist first.
        [WindowName.FORCE_CLICK_CHEST_PANEL] = () => MeManager.Instance.After(0.1f, ForceClickChestPanel.Popup),
        [WindowName.ENTITY_UNLOCK_PANEL] = () => EntityUnlockPanel.Popup([306, 307]),
        [WindowName.GAME_TEAM_COMPLETE_PANEL] = () => GameTeamCompletePanel.Popup(SampleMatch.SetSampleResult()),
        [WindowName.GAME_INDIVIDUAL_COMPLETE_PANEL] = () => GameIndividualCompletePanel.Popup(SampleMatch.SetSampleResult()),
        [WindowName.GAME_GUIDE_COMPLETE_PANEL] = () => GameGuideCompletePanel.Popup(SampleMatch.SetSampleResult()),
        // Only works in a match. Waits a moment, because the player's character must exist first.
        [WindowName.ME_RELIVE_PANEL] = () => MeManager.Instance.After(0.1f, () =>
        {
            // Without a character, nothing happens and no error is shown.
            if (MeManager.MainCharacter is not { } loser) return;
            // The window isn't opened by name here. Instead, the player's character dies, with the
            // first enemy as the source, so the match needs at least one enemy.
            var winner = MyGame.Instance!.myEnemyCharacters[0].Id;
            loser.myActionAgent.DoAction(new DieActionEntity { SourceInfo = new(winner), UseDefAnimation = true });
        }),
        [WindowName.PUNISH_PANEL] = () =>
        {
            // Popup takes no arguments, so the loss of one point of score is given to AwardManager
            // beforehand.
            AwardManager.Instance.Punish(new() { [PlayerItemType.Score] = -1 });
            PunishPanel.Popup();
        },
        [WindowName.KIT_FIT_WEAPON_PANEL] = () => KitFitWeaponPanel.Popup(8001, static _ => { }),
        [WindowName.DRAW_PANEL] = () => DrawPanel.Popup(ResourceManager.LoadTexture("Spray/2002")!, [], new DrawSaver()),
        [WindowName.CHARACTER_DETAIL_PANEL] = () => CharacterDetailPanel.Popup(120),
        [WindowName.GM_GAME_LIST_PANEL] = () =>
        {
            // The GM panel is opened first, and the list follows it.
            WindowManager.Instance.Popup(WindowName.GM_PANEL);
            GMGameListPanel.Popup(CreateGameList());
        },
        [WindowName.GM_GAMA_INFO_LIST_PANEL] = () => GMGaMaInfoListPanel.Popup(new()
        {
            InfoList = [new() { Index = 1, Ip = "127.0.0.1", Port = 9222, NodeId = 1, Handle = 3, Weight = 100, Count = 12, CpuUsage = 8 }],
        }),
        [WindowName.CONNECT_PANEL] = () =>
        {
            ConnectManager.Instance.LinkAAA(0);
            // Waits a moment, because the login window opens first.
            MeManager.Instance.After(0.1f, () => WindowManager.Instance.Popup(WindowName.CONNECT_PANEL));
        },
    };

    /// <summary>Lists the player's neighbours, each in a match of a different mode.</summary>
    static LobbyGameListResponse CreateGameList()
    {
        var modes = MatchLauncher.Modes;
        // The values are derived from the index, so that the rows differ but are the same each
        // time. Index 5, for example, gets HideRank 35, GameId 4805, a TimeElapsed of 3037.5 %
        // 2500 = 537.5, Style 0, and is private because 5 % 3 is 2. Modes repeat when there are
        // more players than modes.
        var players = SampleNeighbours.Load().People.Select(neighbour => neighbour.Player).Select((player, i) => new LobbyInGamePlayerInfo
        {
            PlayerId = player.Id, Name = player.Name, Level = player.Level, Rank = player.Rank, HideRank = i * 7,
            GameId = 4800 + i, GameClassId = modes[i % modes.Count].ClassId, TimeElapsed = i * 607.5f % 2500,
            PlayerCount = 8, IsPrivate = i % 3 == 2, Style = (GameStyle)(i % 5),
        });
        // The page and the totals are fixed numbers that don't follow from the length of
        // PlayerList.
        return new()
        {
            PlayerList = [.. players], CurrentPage = 1, TotalPage = 14,
            GameCount = 37, GameStartCount = 33, PlayerCount = 196, GameStartPlayerCount = 178,
        };
    }

    /// <summary>
    /// Creates a team for a mode, then adds five robots. They are added in the callback of the
    /// first operation rather than directly after the call, so that they follow the creation of the
    /// team.
    /// </summary>
    static void OpenRoom(int mode) => OperPlayerTeamCreate.DoOperation(mode, true, -1, (_, _) =>
    {
        for (var i = 0; i < 5; i++) OperPlayerTeamAddRobot.DoOperation(-1);
    });

    /// <exception cref="InvalidDataException">The window needs arguments that aren't defined here.</exception>
    public static void Open(string window)
    {
        // The table has priority, so an entry also replaces the plain opening of a window that
        // needs no arguments.
        if (openers.TryGetValue(window, out var open))
        {
            open();
            return;
        }
        // Null and an empty text both mean that nothing is required, and the window is opened by
        // name. Otherwise the error names the missing arguments, so that an entry can be added to
        // the table.
        if (PopupInvoker.GetRequiredArguments(window) is { Length: > 0 } requiredArguments)
            throw new InvalidDataException(
                $"{window}.Popup needs {requiredArguments}. Add sample values to {nameof(WindowOpeners)}.");
        PopupInvoker.Open(window);
    }
}
