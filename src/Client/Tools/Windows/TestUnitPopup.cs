/*
 * Runs sequences of window operations and writes the outcome to a text. WhenStarted makes the
 * window manager load its windows from this component's templates, then RunUnits starts the units
 * one after another at a fixed interval. Each unit gives its steps to Play, which runs one, waits
 * a frame and reports the visible windows. All units share the one WindowManager, so each begins
 * with CloseAll to get rid of what the unit before it left open.
 */
using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Tests the window manager with empty windows, which are opened, queued and closed, one step per frame. After each step, the report lists
/// the visible windows from bottom to top.
/// </summary>
public sealed class TestUnitPopup : Component
{
    delegate IEnumerator TestUnitDelegate();

    /// <summary>
    /// RunUnits waits this long instead of waiting for a unit to end. The longest unit has 7 steps
    /// and so takes 7 frames, which must fit into this time, or its steps would mix with those of
    /// the next unit.
    /// </summary>
    const float UnitIntervalSeconds = 0.5f;

    public List<string> myWindowNames = [];

    /// <summary>The templates of the windows, in the order of <see cref="myWindowNames"/>.</summary>
    public List<SceneObject> myWindows = [];

    public Text myReport;

    static WindowManager Manager => WindowManager.Instance;

    protected override void WhenStarted()
    {
        // Must come before the units start, because their first steps already open windows by
        // these names.
        WindowManager.SetLoadAssetDelegate(name => myWindows.GetByKey(name, myWindowNames));
        Run(RunUnits());
    }

    /// <summary>
    /// The delegate is static and would outlive this component, so normal loading is restored here.
    /// </summary>
    protected override void WhenDestroyed() => WindowManager.SetLoadAssetDelegate(WindowManager.LoadAssetFromResource);

    IEnumerator RunUnits()
    {
        foreach (var unit in (TestUnitDelegate[])[TestPopup1, TestPopupQeueue1, TestPopupQeueue2, TestFullscreen])
        {
            // The report contains the method's name, so renaming a unit changes the report.
            myReport.Content += $"{unit.Method.Name}\n";
            Run(unit());
            yield return Wait.Seconds(UnitIntervalSeconds);
        }
    }

    IEnumerator TestPopup1() => Play(
        () => { Manager.CloseAll(); Open("w1", "w2", "w3_im", "w4", "w5"); },
        () => Close("w4", "w5"),
        () => { Open("w4", "w5"); Close("w1", "w2"); },
        () => Open("w4"),
        () => Open("w3_im"));

    /// <summary>
    /// The third step queues three windows while others are open, in the order Low, High, Normal.
    /// The later steps close w5, then w2 (High) and w4 (Normal), following the priorities and not
    /// the order of queueing.
    /// </summary>
    IEnumerator TestPopupQeueue1() => Play(
        () => { Manager.CloseAll(); Queue("w1", OrderedPopupPriority.High); },
        () => Close("w1"),
        () =>
        {
            Open("w1");
            Queue("w3_im", OrderedPopupPriority.Low);
            Queue("w2", OrderedPopupPriority.High);
            Queue("w4", OrderedPopupPriority.Normal);
            Open("w5");
            Close("w1");
        },
        () => Close("w5"),
        () => Close("w2"),
        () => Close("w4"));

    /// <summary>
    /// Covers a window that is queued and also opened directly in the same step, while another one
    /// is open.
    /// </summary>
    IEnumerator TestPopupQeueue2() => Play(
        () =>
        {
            Manager.CloseAll();
            Open("w1");
            Queue("w4", OrderedPopupPriority.Normal);
            Open("w4");
        },
        () => Close("w1"),
        () => Close("w4"));

    IEnumerator TestFullscreen() => Play(
        () => { Manager.CloseAll(); Open("w1", "w2", "w6_f", "w4"); },
        () => Close("w6_f"),
        () => Open("w6_f"),
        () => { Queue("w6_f", OrderedPopupPriority.High); Queue("w1", OrderedPopupPriority.Normal); },
        () => Close("w2", "w4"),
        () => Close("w6_f"),
        () => { Manager.CloseAll(); Open("w6_f", "w7_f"); });

    IEnumerator Play(params Action[] steps)
    {
        foreach (var (i, step) in steps.Index())
        {
            step();
            // The windows are read one frame after the step, so the report shows the state that
            // remains once that frame has passed.
            yield return null;
            myReport.Content += $"   {i + 1}   {VisibleWindows}\n";
        }
    }

    static void Open(params string[] names)
    {
        foreach (var name in names) Manager.Popup(name);
    }

    static void Queue(string name, OrderedPopupPriority priority) => Manager.PopupQueue(name, priority);

    static void Close(params string[] names)
    {
        foreach (var name in names) Manager.Close(name);
    }

    /// <summary>The visible windows from bottom to top.</summary>
    static string VisibleWindows => string.Join(",",
        from layer in (SceneObject?[])[Manager.myLayerNormal, Manager.myLayerTop]
        where layer.IsAlive()
        from window in layer.Children
        where window.Active && window.Get<PopupWindow>() != null
        select window.Name);

    /// <summary>Returns whether the visible windows are in the given order. Spaces are ignored.</summary>
    public static bool CheckChildOrder(string order) => VisibleWindows == order.Replace(" ", "");
}
