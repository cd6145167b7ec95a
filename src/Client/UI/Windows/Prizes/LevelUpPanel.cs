using Common;
using Engine;

namespace Client;

/// <summary>The player's new level, and the mode that it opens. That one then waits on the robot's screen.</summary>
public sealed class LevelUpPanel : Component
{
    public Text myPreLvText, myPostLvText;
    public LevelUpGameImage myGameImage;

    /// <summary>Where the player's toy hops.</summary>
    public SceneObject myToySlot;

    /// <summary>Holds the picture of the mode. Without one the window is so much lower.</summary>
    public SceneObject myGameParent;
    public float myGameHeight;

    /// <summary>Whoever comes from the lesson plays the first mode first.</summary>
    const int MinPreselectLevel = 3;

    float? height;

    /// <summary>Opens at once, before all that waits.</summary>
    public static void Popup() => WindowManager.Open<LevelUpPanel>();

    protected override void WhenEnabled()
    {
        var player = MeManager.MainPlayer!;
        myPreLvText.Content = LanguageManager.Instance.FormatText("level_short", player.Level - 1);
        myPostLvText.Content = LanguageManager.Instance.FormatText("level_short", player.Level);

        UIUtils.DestroyChildren(myToySlot);
        UIModelManager.Instance?.InstantiateModel(player.GetSelectedSkin(player.CharacterClassId))?.Attach(myToySlot);

        var limits = FunctionLimitManager.Instance;
        var opened = GameManager.Instance.GameInfoDict.Values.LastOrDefault(mode => limits.GetGameLimit(mode.ClassId) == player.Level);
        if (opened != null) myGameImage.Init(opened);
        if (opened != null && player.Level >= MinPreselectLevel) MeManager.Instance.SelectedGameInfo = opened;
        myGameParent.Active = opened != null;
        var area = Obj.Area!;
        height ??= area.SizeDelta.Y;
        area.SizeDelta = area.SizeDelta with { Y = height.Value - (opened == null ? myGameHeight : 0) };
    }
}
