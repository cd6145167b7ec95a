using Common;
using Engine;

namespace Client;

/// <summary>A list of the servers that run matches, with their load.</summary>
public sealed class GMGaMaInfoListPanel : GMListPanel
{
    public GMGaMaInfoListItem GMGaMaInfoListItemPrefab;
    public Button myRefreshBtn;

    /// <summary>Requests the list and opens the window.</summary>
    public static void Open() => OperGMPlayerQueryLobbyGaMaInfo.DoOperation(static reply => Popup(reply!),
        static errCode => MessageDialog.Popup(LanguageManager.Instance.FormatText("gm_servers_failed", errCode)));

    public static void Popup(LobbyGaMaInfoResponse list) => WindowManager.Open<GMGaMaInfoListPanel>().Init(list);

    public void Init(LobbyGaMaInfoResponse list) => Fill(GMGaMaInfoListItemPrefab, list.InfoList, static (row, server) => row.Init(server));

    protected override void WhenCreated() => myRefreshBtn.Clicked += () => OperGMPlayerQueryLobbyGaMaInfo.DoOperation(Refresh);

    void Refresh(LobbyGaMaInfoResponse? list)
    {
        if (this.IsAlive()) Init(list!);
    }
}
