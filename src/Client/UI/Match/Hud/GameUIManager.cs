using Common;
using Engine;

namespace Client;

/// <summary>Shows the waiting screen until the match starts, then the interface of its mode.</summary>
public sealed class GameUIManager : GameUIBase
{
    static readonly string[] templateFolders = ["Bundles/Prefabs/NewUI/", "Bundles/Prefabs/UI/"];

    public SceneObject myGameUISlot;
    public GamePrepareUI? myWaitUI;
    public Animator? myGameUIAnimator;
    public string myGameUIFadeinAnim = "";

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        if (game.Started)
        {
            myWaitUI?.Obj.Destroy();
            InstanceGameUI();
            PlayFadein(from: 1);
        }
        else
        {
            this.Listen(game, nameof(game.OnGameStart), ShowGameUI);
            PrebuildGameUI();
        }
        if (MeManager.MainCharacter == null && !game.Info.AutoSelectCharacter && MeManager.MainObserveCharacterEntity == null)
            WindowManager.Instance.Popup(WindowName.CHANGE_CHARACTER_PANEL);
    }

    /// <summary>
    /// Creates the interface and prepares its graphics while players are still joining, so that the match starts without a delay. The
    /// components of the interface start only with the match.
    /// </summary>
    void PrebuildGameUI()
    {
        myGameUISlot.Active = false;
        InstanceGameUI();
        foreach (var text in myGameUISlot.FindAllInChildren<MultiLanguageText>(includeInactive: true)) text.Show(text.myKey);
        myGameUISlot.FindInParents<Canvas>()?.Prewarm(myGameUISlot);
    }

    void ShowGameUI()
    {
        myWaitUI?.Fadeout();
        myGameUISlot.Active = true;
        PlayFadein(from: 0);
    }

    void PlayFadein(float from)
    {
        if (myGameUIFadeinAnim != "") myGameUIAnimator?.Play(myGameUIFadeinAnim, 0, from);
    }

    void InstanceGameUI()
    {
        if (FindTemplate(MeManager.MainGame!) is { } template) UIUtils.Instantiate(template, myGameUISlot, resize: true);
    }

    /// <summary>Returns the interface template for a match's mode, or null if the mode has none.</summary>
    public static SceneObject? FindTemplate(Game game)
    {
        if (game.Info.UI is not { Length: > 0 } name) return null;
        return templateFolders.Select(folder => Templates.Find(folder + name)).FirstOrDefault(found => found != null);
    }
}
