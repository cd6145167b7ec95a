using Common;
using Engine;

namespace Client;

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
