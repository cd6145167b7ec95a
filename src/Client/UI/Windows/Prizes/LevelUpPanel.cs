using Common;
using Engine;

namespace Client;

/// <summary>A window with the player's new level and the mode that it unlocks. The robot's screen then offers this mode.</summary>
public sealed class LevelUpPanel : Component
{
    public Text myPreLvText, myPostLvText;
    public LevelUpGameImage myGameImage;

    /// <summary>The parent of the player's toy.</summary>
    public SceneObject myToySlot;

    /// <summary>Contains the image of the unlocked mode. Without a mode, the window is lower by <see cref="myGameHeight"/>.</summary>
    public SceneObject myGameParent;
    public float myGameHeight;

    /// <summary>The lowest level at which the unlocked mode is selected. Below it, new players should start with the first mode.</summary>
    const int MinPreselectLevel = 3;

    float? height;

    /// <summary>Opens the window immediately, before all that are queued.</summary>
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
        if (unlocked != null) myGameImage.Init(unlocked);
        if (unlocked != null && player.Level >= MinPreselectLevel) MeManager.Instance.SelectedGameInfo = unlocked;
        myGameParent.Active = unlocked != null;
        var area = Obj.Area!;
        height ??= area.SizeDelta.Y;
        area.SizeDelta = area.SizeDelta with { Y = height.Value - (unlocked == null ? myGameHeight : 0) };
    }
}
