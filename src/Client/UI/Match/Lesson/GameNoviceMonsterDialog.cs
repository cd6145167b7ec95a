using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>A panel that slides up from below, says one of two things, and slides away when it is touched.</summary>
public sealed class GameNoviceMonsterDialog : Component
{
    /// <summary>With more knock-outs than that the player has seen enough.</summary>
    const int KillCountThreshold = 2;

    bool myMovedUp;

    public SceneObject myContent;
    public Button? myBtn;

    /// <summary>What is said to somebody who has knocked out many, and to others.</summary>
    public Text myText1, myText2;

    /// <summary>Shows that it can be touched now.</summary>
    public Image myEsc;

    /// <summary>Seconds that it stands before that.</summary>
    public float myShowEscDelay = 3;

    /// <summary>Where it is hidden, and where it is seen.</summary>
    public Vector2 myDownPos, myUpPos;

    /// <summary>The share of the way that it goes in a second.</summary>
    public float myMoveSpeed = 4;

    /// <summary>Called when it has gone.</summary>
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
        for (var share = 0f; share < 1; share += Time.Delta * myMoveSpeed)
        {
            Place(Vector2.Lerp(from, to, share));
            yield return null;
        }
        Place(to);
    }

    void Place(Vector2 at) => Obj.Area!.AnchoredPosition = at;
}
