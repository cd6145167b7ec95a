using Common;
using Engine;

namespace Client;

/// <summary>Shows the preparation until the match starts, and then the interface of its mode.</summary>
public sealed class GameUIManager : GameUIBase
{
    static readonly string[] folders = ["Bundles/Prefabs/NewUI/", "Bundles/Prefabs/UI/"];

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
    /// Builds the interface and has it painted while players gather, so that nobody waits for it when play begins. It begins to live only
    /// then.
    /// </summary>
    void PrebuildGameUI()
    {
        myGameUISlot.Active = false;
        InstanceGameUI();
        foreach (var words in myGameUISlot.FindAllInChildren<MultiLanguageText>(inactiveToo: true)) words.Show(words.myKey);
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

    /// <summary>The interface of a match's mode; none for a mode without one.</summary>
    public static SceneObject? FindTemplate(Game game)
    {
        if (game.Info.UI is not { Length: > 0 } name) return null;
        return folders.Select(folder => Templates.Find(folder + name)).FirstOrDefault(found => found != null);
    }
}
