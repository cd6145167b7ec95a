using Engine;

namespace Client;

/// <summary>Button that shows the transport for the next connection to a match server. Each click selects another one.</summary>
public sealed class SelectCPModeMsg : Component
{
    public Text myText;
    public Button myButton;

    public static string CPMode2Name(int mode) => mode switch { 0 => "TCP", 1 => "KCP", _ => "Hybrid" };

    protected override void WhenCreated() => myButton.Clicked += OnChangeCPMode;

    protected override void WhenStarted() => UpdateText();

    public void OnChangeCPMode()
    {
        var config = MyKeelNetwork.Instance.GameNetwork.NetConfig;
        config.dpMode = (config.dpMode + 1) % 3;
        UpdateText();
    }

    void UpdateText() => myText.Content = CPMode2Name(MyKeelNetwork.Instance.GameNetwork.NetConfig.dpMode);
}
