using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>A selector for the mode to play, with arrows and an image that the player can drag aside to reveal the next mode.</summary>
public sealed class GameSelector : Component
{
    public Text myGameNameText;

    /// <summary>Images of the selected mode and of the next one, which appears while the first image is dragged aside.</summary>
    public GameImage myGameImage, myGameImage2;
    public Button myNextBtn, myPreBtn;

    public float MaxDrag = 120;

    /// <summary>How far the image must be dragged to change the mode.</summary>
    public int DragThreshold = 40;

    /// <summary>The scale at which the next image appears.</summary>
    public float myImageStartScale = 0.75f;

    /// <summary>Seconds that a released image takes for the full distance.</summary>
    public float myAutoDragTime = 0.5f;

    int myIndex;
    float myDrag;
    Vector3 myImagePos;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    protected override void WhenCreated()
    {
        myNextBtn.Clicked += () => Select(myIndex + 1);
        myPreBtn.Clicked += () => Select(myIndex - 1);
        var listener = UGUIEventListener.Get(myGameImage.Obj);
        listener.onBeginDrag += (_, _) => this.StopRoutines();
        listener.onDrag += (_, pointer) => Redraw(Math.Clamp(myDrag + pointer.Delta.X, -MaxDrag, MaxDrag));
        listener.onEndDrag += (_, _) => Run(Glide(GetReleaseTarget()));
    }

    /// <summary>Returns the drag distance to which a released image moves.</summary>
    float GetReleaseTarget()
    {
        if (myDrag > DragThreshold) return MaxDrag;
        return myDrag < -DragThreshold ? -MaxDrag : 0;
    }

    protected override void WhenStarted()
    {
        myImagePos = myGameImage.Obj.LocalPosition;
        Select(MatchLauncher.SelectedIndex);
        // The mode can also be changed with the buttons of the lobby's robot.
        this.Listen(MeManager.Instance, nameof(MeManager.OnSelectedGameUpdate), () =>
        {
            if (MatchLauncher.SelectedIndex != myIndex) Select(MatchLauncher.SelectedIndex);
        });
    }

    void Select(int index)
    {
        this.StopRoutines();
        myIndex = WrapIndex(index);
        myGameNameText.Content = LanguageManager.Instance.GetText(Modes[myIndex].Name);
        myGameImage.Init(Modes[myIndex]);
        Redraw(0);
        MeManager.Instance.SelectedGameInfo = Modes[myIndex];
    }

    static int WrapIndex(int index) => (index + Modes.Count) % Modes.Count;

    /// <summary>Shows both images, with the first one dragged aside by a distance.</summary>
    void Redraw(float drag)
    {
        myDrag = drag;
        var fraction = MathF.Min(1, MathF.Abs(drag) / MaxDrag);
        myGameImage.Obj.LocalPosition = myImagePos + new Vector3(drag, 0, 0);
        myGameImage.Alpha = 1 - fraction;
        myGameImage2.Obj.Active = drag != 0;
        if (drag == 0) return;
        myGameImage2.Init(Modes[WrapIndex(myIndex + (drag > 0 ? -1 : 1))]);
        myGameImage2.Alpha = fraction;
        myGameImage2.Obj.LocalScale = new(float.Lerp(myImageStartScale, 1, fraction));
    }

    IEnumerator Glide(float target)
    {
        var from = myDrag;
        var duration = MathF.Abs((from - target) / MaxDrag) * myAutoDragTime;
        for (var elapsed = Time.Delta; elapsed <= duration; elapsed += Time.Delta)
        {
            Redraw(float.Lerp(from, target, elapsed / duration));
            yield return null;
        }
        if (target == 0) Redraw(0);
        else Select(myIndex + (target > 0 ? -1 : 1));
    }
}
