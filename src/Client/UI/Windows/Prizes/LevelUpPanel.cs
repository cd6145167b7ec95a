using Common;
using Engine;

namespace Client;

/// <summary>A window with the player's new level and the mode that it unlocks. The lobby's robot then offers this mode.</summary>
public sealed class LevelUpPanel : Component
{
    public Text myPreLvText, myPostLvText;
    public LevelUpGameImage myGameImage;

    /// <summary>The parent of the player's toy.</summary>
    public SceneObject myToySlot;

    /// <summary>Contains the image of the unlocked mode. Without a mode, the window shrinks by <see cref="myGameHeight"/>.</summary>
    public SceneObject myGameParent;
    public float myGameHeight;

    float? originalHeight;

    /// <summary>Opens the window immediately, ahead of all queued windows.</summary>
    public static void Popup() => WindowManager.Open<LevelUpPanel>();

    protected override void WhenEnabled()
    {
        var player = MeManager.MainPlayer!;
        myPreLvText.Content = LanguageManager.Instance.FormatText("level_short", player.Level - 1);
        myPostLvText.Content = LanguageManager.Instance.FormatText("level_short", player.Level);

        UIUtils.DestroyChildren(myToySlot);
        UIModelManager.Instance?.InstantiateModel(player.GetSelectedSkin(player.CharacterClassId))?.Attach(myToySlot);

        var limits = FunctionLimitManager.Instance;
        var unlocked = GameManager.Instance.GameInfoDict.Values.LastOrDefault(mode => limits.GetGameLimit(mode.ClassId) == player.Level);
        if (unlocked != null)
        {
            myGameImage.Init(unlocked);
            MeManager.Instance.SelectedGameInfo = unlocked;
        }
        myGameParent.Active = unlocked != null;
        var area = Obj.Area!;
        originalHeight ??= area.SizeDelta.Y;
        area.SizeDelta = area.SizeDelta with { Y = originalHeight.Value - (unlocked == null ? myGameHeight : 0) };
    }
}
