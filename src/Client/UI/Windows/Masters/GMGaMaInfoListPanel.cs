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

/// <summary>A server in the <see cref="GMGaMaInfoListPanel"/>.</summary>
public sealed class GMGaMaInfoListItem : Component
{
    public Text IndexText, IpText, PortText, NodeIdText, HandleText, WeightText, CountText, CpuUsageText;

    public void Init(LobbyGameManagerInfo info)
    {
        IndexText.Content = $"Index:{info.Index}";
        IpText.Content = $"Ip:{info.Ip}";
        PortText.Content = $"Port:{info.Port}";
        NodeIdText.Content = $"NodeId:{info.NodeId}";
        HandleText.Content = $"Handle:{info.Handle}";
        WeightText.Content = $"Weight:{info.Weight}";
        CountText.Content = $"Count:{info.Count}";
        CpuUsageText.Content = $"CpuUsage:{info.CpuUsage}";
    }
}
