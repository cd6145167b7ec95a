using Engine;

namespace Client;

/// <summary>Text with the number of available chests or, if there is none, the time until the next one.</summary>
public sealed class ChestInfoPanel : Component
{
    public Text myChestCountText;

    protected override void WhenEnabled() => myChestCountText.Content = GetInfoText(MeManager.MainPlayer!.Chest);

    static string GetInfoText(int chests)
    {
        var texts = LanguageManager.Instance;
        if (chests < 1)
        {
            var (hours, minutes) = PlayerChest.GetTimeToNextChest();
            return texts.FormatText("chest_left_time_info", hours, minutes);
        }
        return texts.FormatText(PlayerChest.HasRoom(chests) ? "chest_amount" : "chest_amount_full", chests);
    }
}
