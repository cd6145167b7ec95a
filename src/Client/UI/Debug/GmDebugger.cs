/*
 * Keeps a single debug menu alive: Show copies a template, the copy takes a fixed name when it is
 * created, and Show and Hide find it by that name. When it starts, the menu fills itself through
 * Register, which places each button by the number of children already present. The buttons change
 * state outside the menu, such as the frame rate, quality level and other canvases, and Hide
 * reverts none of it.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Debug menu that can be opened over any scene, with buttons in columns of six. <see cref="DebugSettings"/> lists the ways to open it.
/// </summary>
public sealed class GmDebugger : Component
{
    public const string Name = "TheGMDebugger";

    const int myOffsetX = 300, myOffsetY = 100, mySizeX = 250, mySizeY = 100, Rows = 6, Columns = 5;

    public Canvas myCanvas;
    public SceneObject myButton;

    public static void Init()
    {
        if (DebugSettings.MenuEmotions is { Length: > 0 } keys) CrazyKeyInputer.Instance.Register(keys, Show);
    }

    public static void Show()
    {
        if (!Scenes.Find(Name).IsAlive()) Templates.Copy("Debug/Menu");
    }

    public static void Hide() => Scenes.Find(Name)?.Destroy();

    /// <summary>
    /// Show and Hide search for this name; without it, a second menu could open and Hide would miss
    /// this one.
    /// </summary>
    protected override void WhenCreated() => Obj.Name = Name;

    protected override void WhenStarted()
    {
        Register("X", Hide);
        Register("锁30fps", () => Time.TargetFrameRate = 30);
        Register("锁60fps", () => Time.TargetFrameRate = 60);
        Register("切换为画质高", () => QualityAdjust.Instance.Level = QualityAdjust.HIGH);
        Register("切换为画质中", () => QualityAdjust.Instance.Level = QualityAdjust.MID);
        Register("切换为画质低", () => QualityAdjust.Instance.Level = QualityAdjust.LOW);
        Register("关闭后处理", () => SetColourCorrection(false));
        Register("开启后处理", () => SetColourCorrection(true));
        Register("隐藏UI", () => SetUIVisible(false));
        Register("显示UI", () => SetUIVisible(true));
        Register("打开错误日志", LogViewerMsg.OpenNow);
        Register("内存情况", LogMemory);
        Register("开关状态显示", SwitchStatus);
        Register("开关吃鸡植被", SwitchGrass);
    }

    /// <summary>Adds a button after the others. Does nothing if the menu is full.</summary>
    public void Register(string name, Action act)
    {
        // Columns fill from top to bottom, and the count must be read before the copy is added.
        // With 7 children, the new button gets column 1, row 1, and so the position (675, -250)
        // from the top left corner.
        var (column, row) = Math.DivRem(Obj.Children.Count, Rows);
        if (column == Columns) return;
        var button = myButton.Copy(Obj);
        var area = button.Area!;
        area.AnchorMin = area.AnchorMax = Vector2.UnitY;
        area.SizeDelta = new(mySizeX, mySizeY);
        area.AnchoredPosition = new(myOffsetX + (column + 0.5f) * mySizeX, -myOffsetY - (row + 0.5f) * mySizeY);
        button.FindInChildren<Text>()!.Content = name;
        button.Get<Button>()!.Clicked += act;
    }

    static void SetColourCorrection(bool on)
    {
        if (Camera.Main is { } camera) camera.ColourCorrection = on;
    }

    /// <summary>Shows or hides all canvases below this menu. Hidden ones still react to clicks, so that the menu can be reopened.</summary>
    void SetUIVisible(bool visible)
    {
        foreach (var canvas in Canvas.All)
        {
            // The menu's own canvas is skipped too, as its order equals the limit.
            if (canvas.Camera != null || canvas.Order >= myCanvas.Order) continue;
            var group = canvas.Obj.Get<Group>() ?? canvas.Obj.Add<Group>();
            group.Opacity = visible ? 1 : 0;
        }
    }

    static void LogMemory()
    {
        using var process = Process.GetCurrentProcess();
        // Taking the larger value keeps the unused amount from going negative: with 300 private
        // and 400 in the working set, it is 0.
        var (used, reserved) = (process.WorkingSet64, Math.Max(process.PrivateMemorySize64, process.WorkingSet64));
        Loop.Log.Info($"ManagedHeapSize: {GC.GetGCMemoryInfo().TotalCommittedBytes}");
        Loop.Log.Info($"ManagedUsedSize: {GC.GetTotalMemory(forceFullCollection: false)}");
        Loop.Log.Info($"TotalAllocatedMemory: {used}");
        Loop.Log.Info($"TotalReservedMemory: {reserved}");
        Loop.Log.Info($"TotalUnusedReservedMemory: {reserved - used}");
    }

    static void SwitchStatus()
    {
        if (StatusManager.Instance is not { } status) return;
        // Each display flips on its own, so if just one is on, they swap.
        status.FPS.Enabled = !status.FPS.Enabled;
        status.PING.Enabled = !status.PING.Enabled;
    }

    static void SwitchGrass()
    {
        // Collects the cells before changing any, then flips the first child of each; cells
        // without children are skipped.
        foreach (var cell in Scenes.All().Where(obj => obj.Get<GridTerrainGrass>() != null).ToArray())
            if (cell.Children is [var grass, ..]) grass.Active = !grass.Active;
    }
}
