using Common;
using Engine;

namespace Client;

/// <summary>
/// Manager of the guides, which show new features to the player as soon as the lobby or the match interface is ready. Guides with the
/// highest priority are shown first. A guide that is already shown is never replaced by another.
/// </summary>
public sealed class UIGuideManager : Component
{
    const string GUIDE_PATH = "Guide/";

    readonly List<UIGuide> myGuideList = [];
    readonly List<Guide> myDelayGuideList = [], myRepeatGuideList = [];
    bool myDirty;

    public static UIGuideManager? Instance { get; private set; }

    /// <summary>Raised when a guide was added or removed.</summary>
    public event Action? OnGuideUpdate;

    protected override void WhenCreated()
    {
        Instance = this;
        var watcher = GuideWatcher.Instance;
        this.Listen(watcher, nameof(watcher.OnStartGuide), Play);
        this.Listen(watcher, nameof(watcher.OnStartRepeatGuide), PlayRepeat);
        this.Listen(watcher, nameof(watcher.OnEndRepeatGuide), (Guide guide) => { myRepeatGuideList.Remove(guide); });
        this.Listen(watcher, nameof(watcher.OnResetGuide), Reset);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnLobbyUIInited), () => RunAll(GuideScene.Lobby));
        // Wait for the next frame, because the elements of the match interface are only started in this one.
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnGameUIInited), () =>
        {
            this.After(0, () => RunAll(GuideScene.Game));
        });
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
        Reset();
    }

    static bool IsReady(GuideScene scene) =>
        scene == GuideScene.Lobby ? LobbyUIRoot.Instance is { Started: true } : GameUIRoot.Instance is { myInited: true };

    void Play(Guide guide)
    {
        if (IsReady(guide.Scene)) RunGuide(guide);
        else myDelayGuideList.Add(guide);
    }

    /// <summary>Runs a guide now and whenever its scene is loaded again, until the guide ends.</summary>
    void PlayRepeat(Guide guide)
    {
        myRepeatGuideList.Add(guide);
        if (IsReady(guide.Scene)) RunGuide(guide);
    }

    void RunAll(GuideScene scene)
    {
        for (var i = myDelayGuideList.Count - 1; i >= 0; i--)
        {
            var guide = myDelayGuideList[i];
            if (guide.Scene != scene) continue;
            myDelayGuideList.RemoveAt(i);
            RunGuide(guide);
        }
        foreach (var guide in myRepeatGuideList.Where(guide => guide.Scene == scene).ToArray()) RunGuide(guide);
    }

    void RunGuide(Guide guide)
    {
        if (Templates.Find(GUIDE_PATH + guide.Prefab) is not { } template)
        {
            LogUtils.Error($"There is no template for the guide {guide.Id}: {GUIDE_PATH}{guide.Prefab}.");
            return;
        }
        var uiGuide = template.Copy(prepare: copy => copy.Active = false).Get<UIGuide>()!;
        uiGuide.myGuide = guide;
        uiGuide.OnDestroyEvent += HandleGuideDestroyed;
        myGuideList.Add(uiGuide);
        myDirty = true;
        OnGuideUpdate?.Invoke();
    }

    void HandleGuideDestroyed(UIGuide guide)
    {
        if (!myGuideList.Remove(guide)) return;
        UpdateGuideActive();
        OnGuideUpdate?.Invoke();
    }

    protected override void EachFrame()
    {
        if (!myDirty) return;
        myDirty = false;
        UpdateGuideActive();
    }

    void UpdateGuideActive()
    {
        myGuideList.RemoveAll(static guide => !guide.IsAlive());
        var maxPriority = GetMaxPriority();
        foreach (var guide in myGuideList.ToArray())
            if (guide.myGuide.Priority >= maxPriority) guide.Obj.Active = true;
    }

    int GetMaxPriority() => myGuideList.Select(static guide => guide.myGuide.Priority).Append(0).Max();

    void Reset()
    {
        var guides = myGuideList.ToArray();
        myGuideList.Clear();
        myDelayGuideList.Clear();
        myRepeatGuideList.Clear();
        foreach (var guide in guides)
            if (guide.IsAlive()) guide.Obj.Destroy();
    }
}
