using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows the player what is new, when the interface that it belongs to is there. Of several hints those of the highest priority come first;
/// one that is being shown is never taken away by another.
/// </summary>
public sealed class UIGuideManager : Component
{
    const string GUIDE_PATH = "Guide/";

    readonly List<UIGuide> myGuideList = [];
    readonly List<Guide> myDelayGuideList = [], myRepeatGuideList = [];
    bool myDirty;

    public static UIGuideManager? Instance { get; private set; }

    /// <summary>A guide has come or gone.</summary>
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
        // The match's own pieces start in this frame.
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

    /// <summary>Comes again each time that its interface does, until it ends.</summary>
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
        var shown = template.Copy(place: copy => copy.Active = false).Get<UIGuide>()!;
        shown.myGuide = guide;
        shown.OnDestroyEvent += HandleGuideDestroyed;
        myGuideList.Add(shown);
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
        var most = GetMaxPriority();
        foreach (var guide in myGuideList.ToArray())
            if (guide.myGuide.Priority >= most) guide.Obj.Active = true;
    }

    int GetMaxPriority() => myGuideList.Select(static guide => guide.myGuide.Priority).Append(0).Max();

    void Reset()
    {
        var shown = myGuideList.ToArray();
        myGuideList.Clear();
        myDelayGuideList.Clear();
        myRepeatGuideList.Clear();
        foreach (var guide in shown)
            if (guide.IsAlive()) guide.Obj.Destroy();
    }
}

/// <summary>A hint: steps below it show something, and with the main one it ends.</summary>
public sealed class UIGuide : Component
{
    public UIGuideBehaviour? myMainBehaiour;

    public Guide myGuide { get; set; }

    public event Action<UIGuide>? OnDestroyEvent;

    protected override void WhenCreated()
    {
        myMainBehaiour?.OnClose += _ => Obj.Destroy();
    }

    protected override void WhenDestroyed() => OnDestroyEvent?.Invoke(this);
}
