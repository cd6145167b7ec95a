using Client;
using ClientTests.Services;
using Engine;

namespace ClientTests.Lobby;

public sealed class SmallWindowTests : IDisposable
{
    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Another_server_counts_when_the_window_closes()
    {
        game.LogIn();
        var (channel, before) = (ChannelManager.Instance, ChannelManager.Instance.CurrentServer);
        void Visit(string address)
        {
            WindowManager.Instance.Popup(WindowName.SERVER_LIST_PANEL);
            game.Run(0.1);
            var window = Scenes.Find<ServerListPanel>()!;
            window.myAddress.TakeFocus();
            window.myAddress.Text = address;
            Focus.Set(null);
            Assert.Equal(before, channel.CurrentServer);
            Assert.Equal(address == "", window.myGrid.Children[0].Get<Toggle>()!.IsOn);
            WindowManager.Instance.Close(WindowName.SERVER_LIST_PANEL);
        }
        Visit("");
        game.Run(1);
        Assert.Equal(ConnectStatus.Success, ConnectManager.Instance.Status);
        Visit(" shelf.example ");
        Assert.Equal(("shelf.example", 9222), (channel.CurrentServer.ip, channel.Port));
        Assert.NotEqual(ConnectStatus.Success, ConnectManager.Instance.Status);
    }
}
