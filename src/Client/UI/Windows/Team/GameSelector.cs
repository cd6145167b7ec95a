using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Chooses the mode to play: by its arrows, or by drawing the picture aside until the neighbour has taken its place.</summary>
public sealed class GameSelector : Component
{
    public Text myGameNameText;

    /// <summary>The chosen mode, and the neighbour that comes in while it is drawn aside.</summary>
    public GameImage myGameImage, myGameImage2;
    public Button myNextBtn, myPreBtn;

    /// <summary>How far the picture can be drawn, and from where on it goes by itself.</summary>
    public float MaxDrag = 120;
    public int DragThreshold = 40;

    /// <summary>The size at which the neighbour begins.</summary>
    public float myImageStartScale = 0.75f;

    /// <summary>Seconds for the whole way.</summary>
    public float myAutoDragTime = 0.5f;

    int myIndex;
    float myDrag;
    Vector3 myImagePos;

    static IReadOnlyList<GameInfo> Modes => MatchLauncher.Modes;

    protected override void WhenCreated()
    {
        myNextBtn.Clicked += () => Select(myIndex + 1);
        myPreBtn.Clicked += () => Select(myIndex - 1);
        var picture = UGUIEventListener.Get(myGameImage.Obj);
        picture.onBeginDrag += (_, _) => this.StopRoutines();
        picture.onDrag += (_, pointer) => Redraw(Math.Clamp(myDrag + pointer.Delta.X, -MaxDrag, MaxDrag));
        picture.onEndDrag += (_, _) => Run(Glide(Goal()));
    }

    /// <summary>Where the picture goes by itself when it is let go.</summary>
    float Goal()
    {
        if (myDrag > DragThreshold) return MaxDrag;
        return myDrag < -DragThreshold ? -MaxDrag : 0;
    }

    protected override void WhenStarted()
    {
        myImagePos = myGameImage.Obj.LocalPosition;
        Select(MatchLauncher.SelectedIndex);
        // The robot's buttons choose, too.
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

    /// <summary>Shows both pictures with the first one drawn aside.</summary>
    void Redraw(float drag)
    {
        myDrag = drag;
        var part = MathF.Min(1, MathF.Abs(drag) / MaxDrag);
        myGameImage.Obj.LocalPosition = myImagePos + new Vector3(drag, 0, 0);
        myGameImage.Alpha = 1 - part;
        myGameImage2.Obj.Active = drag != 0;
        if (drag == 0) return;
        myGameImage2.Init(Modes[WrapIndex(myIndex + (drag > 0 ? -1 : 1))]);
        myGameImage2.Alpha = part;
        myGameImage2.Obj.LocalScale = new(float.Lerp(myImageStartScale, 1, part));
    }

    IEnumerator Glide(float to)
    {
        var from = myDrag;
        var duration = MathF.Abs((from - to) / MaxDrag) * myAutoDragTime;
        for (var elapsed = Time.Delta; elapsed <= duration; elapsed += Time.Delta)
        {
            Redraw(float.Lerp(from, to, elapsed / duration));
            yield return null;
        }
        if (to == 0) Redraw(0);
        else Select(myIndex + (to > 0 ? -1 : 1));
    }
}
