using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>A panel that slides in from below, shows one of two messages, and slides out when it is clicked.</summary>
public sealed class GameNoviceMonsterDialog : Component
{
    /// <summary>Players with more knock-outs than this see <see cref="myText1"/>, all others <see cref="myText2"/>.</summary>
    const int KillCountThreshold = 2;

    bool myMovedUp;

    public SceneObject myContent;
    public Button? myBtn;

    public Text myText1, myText2;

    /// <summary>Shown once the panel can be closed.</summary>
    public Image myEsc;

    /// <summary>How long the panel stays before it can be closed, in seconds.</summary>
    public float myShowEscDelay = 3;

    /// <summary>Positions of the hidden and the visible panel.</summary>
    public Vector2 myDownPos, myUpPos;

    /// <summary>Speed of the panel, as a multiple of the whole distance per second.</summary>
    public float myMoveSpeed = 4;

    /// <summary>Called when the panel has slid out.</summary>
    public Action? OnMovedDown { get; set; }

    protected override void WhenCreated()
    {
        myBtn?.Clicked += OnClicked;
        Place(myDownPos);
    }

    public void Init(int killCount)
    {
        myContent.Active = true;
        (myText1.Obj.Active, myText2.Obj.Active) = (killCount > KillCountThreshold, killCount <= KillCountThreshold);
        StartMoveUp();
    }

    public void StartMoveUp() => Run(MoveUp());

    public void StartMoveDown() => Run(MoveDown());

    void OnClicked()
    {
        if (!myMovedUp) return;
        myMovedUp = false;
        StartMoveDown();
    }

    IEnumerator MoveUp()
    {
        yield return null;
        yield return Move(myDownPos, myUpPos);
        yield return Wait.Seconds(myShowEscDelay);
        myMovedUp = true;
        myEsc.Obj.Active = true;
    }

    IEnumerator MoveDown()
    {
        yield return Move(myUpPos, myDownPos);
        OnMovedDown?.Invoke();
        Obj.Destroy();
    }

    IEnumerator Move(Vector2 from, Vector2 to)
    {
        for (var progress = 0f; progress < 1; progress += Time.Delta * myMoveSpeed)
        {
            Place(Vector2.Lerp(from, to, progress));
            yield return null;
        }
        Place(to);
    }

    void Place(Vector2 position) => Obj.Area!.AnchoredPosition = position;
}
