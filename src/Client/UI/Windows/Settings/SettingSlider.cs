using Engine;

namespace Client;

/// <summary>A slider for a numeric setting, with an optional label that shows the value in percent.</summary>
public sealed class SettingSlider : Component
{
    public string myKey = "";
    public Slider mySlider;
    public Text? myText;

    protected override void WhenCreated()
    {
        mySlider.SetQuietly(SettingManager.Instance.GetValue<float>(myKey));
        mySlider.Changed += value =>
        {
            SettingManager.Instance.SetValue(myKey, value);
            Show();
        };
        Show();
    }

    void Show()
    {
        myText?.Content = $"{MathF.Round(mySlider.Value * 100)}";
    }
}
