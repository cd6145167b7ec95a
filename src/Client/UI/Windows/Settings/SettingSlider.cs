using Engine;

namespace Client;

/// <summary>Keeps a setting that is a number, and shows it in hundredths if there is a text for it.</summary>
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
