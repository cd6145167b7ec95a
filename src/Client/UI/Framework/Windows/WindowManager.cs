using Engine;

namespace Client;

/// <summary>
/// Opens, queues, layers and closes all windows by their names. A window is built once from the template of its name and then kept;
/// closing only hides it. A change of scene ends all windows, one of the language those that are closed.
/// </summary>
/// <remarks>
/// Windows hear of it by the messages "OnOpen" and "OnClose", which go to the components of their roots. Where they lie and which of them
/// are seen is worked out once a frame, after all changes. A window that has waited in the queue hears "OnOpen" before it wakes.
/// </remarks>
[LateOrder(100)]
public sealed class WindowManager : Component, ISubmit, ICancel
{
    public delegate SceneObject? LoadAssetDelegate(string windowName);

    readonly List<PopupWindow> myWindowList = [], myWaitWindowList = [];
    readonly Dictionary<string, PopupWindow> myWindowMap = [];
    bool myIsDirty;

    /// <summary>What gets the focus back when the windows stand as they should.</summary>
    Control? myPreviousFocus;

    public static WindowManager Instance { get; private set; } = null!;

    /// <summary>Finds the template of a window.</summary>
    public static LoadAssetDelegate LoadWindowAsset { get; private set; } = LoadAssetFromResource;

    /// <summary>Holds the open windows and the masks.</summary>
    public SceneObject? myLayerNormal;

    /// <summary>Holds the topmost window, if there is such a layer.</summary>
    public SceneObject? myLayerTop;

    public List<WindowMask> myMaskList = [];

    /// <summary>Raised late in a frame in which windows have opened, closed or changed places, when all stand as they should.</summary>
    public event Action? OnWindowChanged;

    /// <summary>Raised when a window was closed by itself, rather than with all others or as the last one.</summary>
    public event Action<SceneObject>? OnWindowClosed;

    protected override void WhenCreated()
    {
        Instance = this;
        LoadWindowAsset = LoadAssetFromResource;
        Focus.Fallback = Obj;
        this.Listen(typeof(Scenes), nameof(Scenes.Unloading), DestroyAll);
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), HandleOnSettingChanged);
        MyEventManager.FireWindowManagerReady();
    }

    // ---- templates

    public static void SetLoadAssetDelegate(LoadAssetDelegate load) => LoadWindowAsset = load;

    public static string NewWinName2BundlePath(string windowName) => $"Bundles/Prefabs/NewUI/{windowName}";
    public static string WinName2BundlePath(string windowName) => $"Bundles/Prefabs/UI/{windowName}";

    /// <summary>Whether there is a template for a window; loads nothing.</summary>
    public static bool HasWindow(string windowName) =>
        Resources.Files.Find(NewWinName2BundlePath(windowName)) != null || Resources.Files.Find(WinName2BundlePath(windowName)) != null;

    public static SceneObject? LoadAssetFromResource(string windowName)
    {
        var template = Templates.Find(NewWinName2BundlePath(windowName)) ?? Templates.Find(WinName2BundlePath(windowName));
        if (template == null) Loop.Log.Error("Window Asset not exist:" + windowName);
        return template;
    }

    /// <summary>The window of a name, built if need be.</summary>
    public PopupWindow? CreateWindow(string windowName)
    {
        if (myWindowMap.TryGetValue(windowName, out var known) && known.IsAlive()) return known;
        if (LoadWindowAsset(windowName) is not { } template)
        {
            Loop.Log.Error($"WindowName has not prefab:{windowName}");
            return null;
        }
        if (template.Get<PopupWindow>() == null)
        {
            Loop.Log.Error("Window has not PopupWindow component:" + windowName);
            return null;
        }
        // Under its layer from the start, so that a window that fits the screen has its size when its opener fills it. It wakes only when
        // it opens: one that waits or is built ahead makes no sound.
        var window = template.Copy(myLayerNormal.OrNull(), copy => (copy.Name, copy.Active) = (windowName, false));
        return myWindowMap[windowName] = window.Get<PopupWindow>()!;
    }

    // ---- opening

    /// <summary>
    /// Opens a window for its own class, whose static Popup takes all that the window needs; nobody else opens it. One that
    /// doesn't come is an error of whoever wanted it.
    /// </summary>
    /// <param name="windowName">By default the window is called as its class.</param>
    /// <param name="queue">Lets the window wait until no other is open.</param>
    public static T Open<T>(string? windowName = null, OrderedPopupPriority? queue = null) where T : Component
    {
        windowName ??= typeof(T).Name;
        var window = queue is { } priority ? Instance.PopupQueue(windowName, priority) : Instance.Popup(windowName);
        if (window?.Get<T>() is { } opened) return opened;
        throw new InvalidOperationException(
            $"The window {windowName} doesn't open: it has no template, or no {typeof(T).Name} on its root.");
    }

    /// <summary>Opens a window on top of all others, or under them if it wants that.</summary>
    /// <returns>The window's object, which the caller can fill at once; none when there is no such window.</returns>
    public SceneObject? Popup(string windowName)
    {
        Loop.Log.Info("PopupWindow:" + windowName);
        if (CreateWindow(windowName) is not { } window) return null;
        RemoveFromLists(window);
        myWindowList.Insert(window.myUnderOthers ? 0 : myWindowList.Count, window);
        window.OpenCount++;
        if (!window.myUnderOthers) SaveFocus(window);
        window.Obj.Active = true;
        window.Obj.Send("OnOpen");
        myIsDirty = true;
        return window.Obj;
    }

    /// <summary>
    /// Opens a window when no other is open any more; those of higher priority come first, and of the same one whoever has waited longest.
    /// </summary>
    public SceneObject? PopupQueue(string windowName, OrderedPopupPriority priority)
    {
        Loop.Log.Info("PopupQueue:" + windowName);
        if (CreateWindow(windowName) is not { } window) return null;
        RemoveFromLists(window);
        window.OpenCount++;
        window.Obj.Active = false;
        window.Priority = priority;
        var next = myWaitWindowList.FindIndex(other => WaitWindowListSortHandler(other, window) >= 0);
        myWaitWindowList.Insert(next < 0 ? myWaitWindowList.Count : next, window);
        CheckWaitWindowList();
        myIsDirty = true;
        return window.Obj;
    }

    /// <summary>Builds a window before it is needed.</summary>
    public void Preload(string windowName)
    {
        Loop.Log.Info("PreloadWindow:" + windowName);
        if (CreateWindow(windowName) is { } window) window.Obj.Active = false;
    }

    /// <summary>The next one to open stands last.</summary>
    public static int WaitWindowListSortHandler(PopupWindow a, PopupWindow b) => -a.Priority.CompareTo(b.Priority);

    /// <summary>Lets the next waiting window in, if none is open.</summary>
    public void CheckWaitWindowList()
    {
        if (myWindowList.Count > 0 || myWaitWindowList.Count == 0) return;
        var window = myWaitWindowList[^1];
        myWaitWindowList.RemoveAt(myWaitWindowList.Count - 1);
        myWindowList.Add(window);
        SaveFocus(window);
        window.Obj.Send("OnOpen");
        window.Obj.Active = true;
    }

    /// <summary>Notes for a window that comes in which field somebody was writing, or which button he has chosen by key.</summary>
    void SaveFocus(PopupWindow window)
    {
        var before = (Focus.Current ?? Focus.Previous)?.Get<Control>();
        window.PreviousFocus = before?.IsEnabledInTree() == true ? before : myPreviousFocus;
        myPreviousFocus = null;
    }

    // ---- closing

    public void Close(string windowName)
    {
        Loop.Log.Info("CloseWindow:" + windowName);
        if (!myWindowMap.TryGetValue(windowName, out var window)) return;
        var isAlive = window.IsAlive();
        if (isAlive) Hide(window);
        else RemoveNullWindow();
        CheckWaitWindowList();
        if (isAlive) OnWindowClosed?.Invoke(window.Obj);
        myIsDirty = true;
    }

    public void Close(SceneObject obj)
    {
        if (FindName(obj) is { } name) Close(name);
        else Loop.Log.Error($"Close Window Not Exist:{obj.Name}");
    }

    /// <summary>Closes the topmost window.</summary>
    public void CloseLast()
    {
        Loop.Log.Info("CloseLastWindow");
        if (myWindowList.Count == 0) return;
        Hide(myWindowList[^1]);
        RemoveNullWindow();
        CheckWaitWindowList();
        myIsDirty = true;
    }

    /// <summary>Closes all windows, the waiting ones too.</summary>
    public void CloseAll()
    {
        Loop.Log.Info("CloseAllWindow");
        foreach (var window in Enumerable.Reverse([.. myWaitWindowList, .. myWindowList])) Hide(window);
        RemoveNullWindow();
        myIsDirty = true;
    }

    /// <summary>Tells a window that it closes and hides it, unless whoever heard of it opened it again.</summary>
    void Hide(PopupWindow window)
    {
        if (!window.IsAlive() || window.IsClosing) return;
        var openings = window.OpenCount;
        window.IsClosing = true;
        window.Obj.Send("OnClose");
        window.IsClosing = false;
        if (window.OpenCount != openings) return;
        RemoveFromLists(window);
        window.Obj.Active = false;
        myPreviousFocus = window.PreviousFocus;
    }

    /// <summary>Tells whether there was such a window.</summary>
    public bool DestroyWindow(string windowName, float delay = 0)
    {
        Loop.Log.Info("DestroyWindow:" + windowName);
        if (!myWindowMap.TryGetValue(windowName, out var window)) return false;
        if (window.IsAlive())
        {
            RemoveFromLists(window);
            window.Obj.Destroy(delay);
        }
        else RemoveNullWindow();
        myWindowMap.Remove(windowName);
        CheckWaitWindowList();
        myIsDirty = true;
        return true;
    }

    public void DestroyWindow(SceneObject obj, float delay = 0)
    {
        if (FindName(obj) is { } name) DestroyWindow(name, delay);
        else Loop.Log.Error($"Destroy Window Not Exist:{obj.Name}");
    }

    /// <summary>Closed windows still speak the old language, so they are built anew when they are needed.</summary>
    void HandleOnSettingChanged(string key)
    {
        if (key != SettingManager.LANGUAGE) return;
        foreach (var (name, window) in myWindowMap.ToArray())
            if (!myWindowList.Contains(window) && !myWaitWindowList.Contains(window)) DestroyWindow(name);
    }

    void DestroyAll()
    {
        if (myWindowMap.Count == 0) return;
        foreach (var window in myWindowMap.Values.ToArray())
            if (window.IsAlive()) window.Obj.DestroyNow();
        RemoveNullWindow();
        myIsDirty = true;
    }

    /// <summary>Forgets windows that somebody else has destroyed.</summary>
    public void RemoveNullWindow()
    {
        myWindowList.RemoveAll(static window => !window.IsAlive());
        myWaitWindowList.RemoveAll(static window => !window.IsAlive());
        foreach (var (name, window) in myWindowMap)
            if (!window.IsAlive()) myWindowMap.Remove(name);
    }

    void RemoveFromLists(PopupWindow window)
    {
        myWindowList.Remove(window);
        myWaitWindowList.Remove(window);
    }

    string? FindName(SceneObject obj)
    {
        foreach (var (name, window) in myWindowMap)
            if (window.Obj == obj) return name;
        return null;
    }

    // ---- keys

    /// <summary>
    /// Asked first when somebody presses Escape: takes back what he holds, a key or a dragged button, and says whether there was anything.
    /// </summary>
    public Func<bool>? CancelHeldInput { get; set; }

    public void Submitted() => Press(Key.Enter);

    /// <summary>
    /// Escape takes back one thing, the smallest first: a field's text (which the field does), what is held, a small panel, a window. Only
    /// then comes the menu.
    /// </summary>
    public void Cancelled()
    {
        if (CancelHeldInput?.Invoke() == true) return;
        if (Popover.Open is { } panel) panel.Close();
        else Press(Key.Escape);
    }

    /// <summary>All other keys that stand for buttons.</summary>
    protected override void EachFrame()
    {
        foreach (var input in Input.Events)
        {
            if (input is not { Kind: InputKind.KeyDown, Key: not (Key.Enter or Key.Escape) }) continue;
            if (Input.WasPressed(input.Key) && !Focus.IsTyping) Press(input.Key);
        }
    }

    /// <summary>
    /// Answers a small question over all windows, else clicks the button that stands for a key on the uppermost window that has one, else
    /// on what lies under all windows. What lies under a mask can't be reached.
    /// </summary>
    void Press(Key key)
    {
        if (MiniDialog.Instance?.TryAnswer(key) == true) return;
        for (var i = myWindowList.Count - 1; i >= 0; i--)
        {
            var window = myWindowList[i];
            if (!window.IsAlive() || !window.Obj.ActiveInTree) continue;
            if (ButtonHotkey.TryPress(key, window) || window.myMaskType != WinMaskType.None) return;
        }
        ButtonHotkey.TryPress(key, window: null);
    }

    // ---- questions

    /// <summary>Whether a window is switched on: not one that waits, nor one that a full-screen window covers.</summary>
    public bool IsWindowPopup(string windowName) =>
        myWindowMap.TryGetValue(windowName, out var window) && window.IsAlive() && window.Obj.Active;

    /// <summary>Whether any window is open or waits.</summary>
    public bool HasWindowPopup() => myWindowList.Count + myWaitWindowList.Count > 0;

    /// <summary>
    /// Whether an open window keeps the player from what lies under it. Somebody who talks at the edge of the screen doesn't.
    /// </summary>
    public bool HasCoveringWindow() => myWindowList.Exists(static window => window.myFullscreen || window.myMaskType != WinMaskType.None);

    public bool HasFullscreenWindow() => myWindowList.Exists(static window => window.myFullscreen);

    public PopupWindow? GetTopWindow() => myWindowList.Count > 0 ? myWindowList[^1] : null;

    /// <summary>The first mask of a kind in a list.</summary>
    public static WindowMask? GetMask(List<WindowMask> masks, WinMaskType type) => masks.Find(mask => mask.myMaskType == type);

    // ---- layers

    protected override void LateFrame()
    {
        if (!myIsDirty) return;
        Loop.Log.Info("Window List Dirty");
        myIsDirty = false;
        RemoveNullWindow();
        if (!myLayerNormal.IsAlive())
        {
            Loop.Log.Error("WindowManager Layer Normal is Null");
            return;
        }
        ArrangeWindows(myLayerNormal);
        ArrangeMasks();
        if (myLayerTop.IsAlive()) MoveTopmostToTopLayer(myLayerNormal, myLayerTop);
        RestoreFocus();
        try { OnWindowChanged?.Invoke(); }
        catch (Exception error) { Loop.Log.Error("OnWindowChangeError:" + error); }
    }

    /// <summary>Puts the windows in their order and shows those that no full-screen window covers.</summary>
    void ArrangeWindows(SceneObject layer)
    {
        var lowest = Math.Max(myWindowList.FindLastIndex(static window => window.myFullscreen), 0);
        for (var i = 0; i < myWindowList.Count; i++)
        {
            var obj = myWindowList[i].Obj;
            obj.Parent = layer;
            obj.SiblingIndex = i;
            obj.Active = i >= lowest;
        }
        foreach (var window in myWaitWindowList) window.Obj.Active = false;
    }

    void MoveTopmostToTopLayer(SceneObject normal, SceneObject top)
    {
        for (var i = 0; i < myWindowList.Count; i++) myWindowList[i].Obj.Parent = i == myWindowList.Count - 1 ? top : normal;
    }

    void RestoreFocus()
    {
        if (Focus.Current == null && myPreviousFocus.IsAlive() && myPreviousFocus.IsEnabledInTree()) Focus.Set(myPreviousFocus.Obj);
        myPreviousFocus = null;
    }

    /// <summary>Puts each mask directly under the topmost visible window that asks for its kind.</summary>
    void ArrangeMasks()
    {
        var free = myMaskList.ToList();
        for (var i = myWindowList.Count - 1; i >= 0; i--)
        {
            var window = myWindowList[i];
            if (!window.Obj.ActiveInTree || GetMask(free, window.myMaskType) is not { } mask) continue;
            free.Remove(mask);
            mask.Obj.Active = true;
            mask.Obj.SiblingIndex = window.Obj.SiblingIndex;
        }
        foreach (var mask in free) mask.Obj.Active = false;
    }
}
