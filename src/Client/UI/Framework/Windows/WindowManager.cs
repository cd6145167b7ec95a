using Engine;

namespace Client;

/// <summary>
/// Manager of all windows, which opens, queues, layers and closes them by name. A window is created once, from the template with its name,
/// and then kept: closing it only hides it. A scene change destroys all windows; a language change only destroys the closed ones.
/// </summary>
/// <remarks>
/// Windows receive the messages "OnOpen" and "OnClose" on the components of their root objects. Once per frame, after all changes, they are
/// sorted, and those below a full-screen window are hidden. A window that was queued receives "OnOpen" before it is activated.
/// </remarks>
[LateOrder(100)]
public sealed class WindowManager : Component, ISubmit, ICancel
{
    public delegate SceneObject? LoadAssetDelegate(string windowName);

    readonly List<PopupWindow> myWindowList = [], myWaitWindowList = [];
    readonly Dictionary<string, PopupWindow> myWindowMap = [];
    bool myIsDirty;

    /// <summary>The control that gets the focus back once the windows have been arranged.</summary>
    Control? myPreviousFocus;

    public static WindowManager Instance { get; private set; } = null!;

    public static LoadAssetDelegate LoadWindowAsset { get; private set; } = LoadAssetFromResource;

    /// <summary>Parent of the open windows and the masks.</summary>
    public SceneObject? myLayerNormal;

    /// <summary>Parent of the topmost window, or null if there is no such layer.</summary>
    public SceneObject? myLayerTop;

    public List<WindowMask> myMaskList = [];

    /// <summary>Raised late in a frame in which windows were opened, closed or moved, after all of them have been arranged.</summary>
    public event Action? OnWindowChanged;

    /// <summary>
    /// Raised when a single window was closed by name or object, but not by <see cref="CloseLast"/> or <see cref="CloseAll"/>.
    /// </summary>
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

    /// <summary>Whether there is a template for a window. This doesn't load the template.</summary>
    public static bool HasWindow(string windowName) =>
        Resources.Files.Find(NewWinName2BundlePath(windowName)) != null || Resources.Files.Find(WinName2BundlePath(windowName)) != null;

    public static SceneObject? LoadAssetFromResource(string windowName)
    {
        var template = Templates.Find(NewWinName2BundlePath(windowName)) ?? Templates.Find(WinName2BundlePath(windowName));
        if (template == null) Loop.Log.Error("Window Asset not exist:" + windowName);
        return template;
    }

    /// <summary>Returns the window with a name, and creates it if necessary. Returns null if the window has no valid template.</summary>
    public PopupWindow? CreateWindow(string windowName)
    {
        if (myWindowMap.TryGetValue(windowName, out var existing) && existing.IsAlive()) return existing;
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
        // Create the copy in its layer, so that a full-screen window has its final size before the caller fills it. Keep it inactive until
        // it opens, so that a queued or preloaded window makes no sound.
        var window = template.Copy(myLayerNormal.OrNull(), copy => (copy.Name, copy.Active) = (windowName, false));
        return myWindowMap[windowName] = window.Get<PopupWindow>()!;
    }

    // ---- opening

    /// <summary>
    /// Opens a window. Only the static Popup method of the window's class should call this, because it takes all arguments that the window
    /// needs. Throws if the window can't be opened.
    /// </summary>
    /// <param name="windowName">By default the name of the class.</param>
    /// <param name="queue">If this is set, the window waits until no other window is open.</param>
    public static T Open<T>(string? windowName = null, OrderedPopupPriority? queue = null) where T : Component
    {
        windowName ??= typeof(T).Name;
        var window = queue is { } priority ? Instance.PopupQueue(windowName, priority) : Instance.Popup(windowName);
        if (window?.Get<T>() is { } opened) return opened;
        throw new InvalidOperationException(
            $"The window {windowName} can't be opened: it has no template, or no {typeof(T).Name} on its root.");
    }

    /// <summary>Opens a window above all others, or below them if <see cref="PopupWindow.myUnderOthers"/> is set.</summary>
    /// <returns>The object of the window, which the caller can fill immediately, or null if there is no such window.</returns>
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
    /// Opens a window as soon as no other window is open. Queued windows open by priority, and then in the order in which they were queued.
    /// </summary>
    public SceneObject? PopupQueue(string windowName, OrderedPopupPriority priority)
    {
        Loop.Log.Info("PopupQueue:" + windowName);
        if (CreateWindow(windowName) is not { } window) return null;
        RemoveFromLists(window);
        window.OpenCount++;
        window.Obj.Active = false;
        window.Priority = priority;
        var insertIndex = myWaitWindowList.FindIndex(other => WaitWindowListSortHandler(other, window) >= 0);
        myWaitWindowList.Insert(insertIndex < 0 ? myWaitWindowList.Count : insertIndex, window);
        CheckWaitWindowList();
        myIsDirty = true;
        return window.Obj;
    }

    public void Preload(string windowName)
    {
        Loop.Log.Info("PreloadWindow:" + windowName);
        if (CreateWindow(windowName) is { } window) window.Obj.Active = false;
    }

    /// <summary>Sorts queued windows so that the next one to open is last.</summary>
    public static int WaitWindowListSortHandler(PopupWindow a, PopupWindow b) => -a.Priority.CompareTo(b.Priority);

    /// <summary>Opens the next queued window if no window is open.</summary>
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

    /// <summary>Stores the control that had the focus, so that it can get the focus back when the window closes.</summary>
    void SaveFocus(PopupWindow window)
    {
        var previous = (Focus.Current ?? Focus.Previous)?.Get<Control>();
        window.PreviousFocus = previous?.IsEnabledInTree() == true ? previous : myPreviousFocus;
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

    /// <summary>Closes all windows, including the queued ones.</summary>
    public void CloseAll()
    {
        Loop.Log.Info("CloseAllWindow");
        foreach (var window in Enumerable.Reverse([.. myWaitWindowList, .. myWindowList])) Hide(window);
        RemoveNullWindow();
        myIsDirty = true;
    }

    /// <summary>Notifies a window that it closes, and then hides it unless it was opened again during the notification.</summary>
    void Hide(PopupWindow window)
    {
        if (!window.IsAlive() || window.IsClosing) return;
        var openCount = window.OpenCount;
        window.IsClosing = true;
        window.Obj.Send("OnClose");
        window.IsClosing = false;
        if (window.OpenCount != openCount) return;
        RemoveFromLists(window);
        window.Obj.Active = false;
        myPreviousFocus = window.PreviousFocus;
    }

    /// <summary>Destroys a window and returns whether it existed.</summary>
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

    /// <summary>Destroys the closed windows when the language changes, because their texts are still in the old language.</summary>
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

    /// <summary>Removes windows that were destroyed by other code.</summary>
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
    /// Called first when the player presses Escape. Cancels a held key or a dragged button, and returns whether there was one.
    /// </summary>
    public Func<bool>? CancelHeldInput { get; set; }

    public void Submitted() => Press(Key.Enter);

    /// <summary>
    /// Cancels one thing for each press of Escape, the smallest first: the text of a field (which the field does itself), a held key or
    /// button, a small panel, a window. If there is none of them, Escape opens the menu.
    /// </summary>
    public void Cancelled()
    {
        if (CancelHeldInput?.Invoke() == true) return;
        if (Popover.Open is { } panel) panel.Close();
        else Press(Key.Escape);
    }

    /// <summary>Handles all other keys that press buttons.</summary>
    protected override void EachFrame()
    {
        foreach (var input in Input.Events)
        {
            if (input is not { Kind: InputKind.KeyDown, Key: not (Key.Enter or Key.Escape) }) continue;
            if (Input.WasPressed(input.Key) && !Focus.IsTyping) Press(input.Key);
        }
    }

    /// <summary>
    /// Answers the <see cref="MiniDialog"/> if it is open. Otherwise presses the button for a key in the topmost window that has one or, if
    /// there is none, below all windows. Buttons below a mask can't be reached.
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

    // ---- queries

    /// <summary>Whether a window is shown: neither queued nor hidden by a full-screen window.</summary>
    public bool IsWindowPopup(string windowName) =>
        myWindowMap.TryGetValue(windowName, out var window) && window.IsAlive() && window.Obj.Active;

    /// <summary>Whether any window is open or queued.</summary>
    public bool HasWindowPopup() => myWindowList.Count + myWaitWindowList.Count > 0;

    /// <summary>
    /// Whether an open window keeps the player from using what lies below it. A dialog at the edge of the screen doesn't.
    /// </summary>
    public bool HasCoveringWindow() => myWindowList.Exists(static window => window.myFullscreen || window.myMaskType != WinMaskType.None);

    public bool HasFullscreenWindow() => myWindowList.Exists(static window => window.myFullscreen);

    public PopupWindow? GetTopWindow() => myWindowList.Count > 0 ? myWindowList[^1] : null;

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

    /// <summary>Sorts the windows, and hides all windows below a full-screen window.</summary>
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
        if (Focus.Current == null && myPreviousFocus.IsAlive() && myPreviousFocus.IsEnabledInTree())
        {
            // The player may have written a lot. Don't select it, or the next character would replace it.
            if (myPreviousFocus is InputField { SeveralLines: true } field) field.ContinueEditing();
            else Focus.Set(myPreviousFocus.Obj);
        }
        myPreviousFocus = null;
    }

    /// <summary>Puts each mask directly below the topmost visible window that uses its type.</summary>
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
