using System.Numerics;
using Engine;

namespace Client;

/// <summary>Face of the robot. All expressions are parts of one texture, which is shifted behind eyes and mouth.</summary>
public sealed class RobotEmoji : Component
{
    public const string
        EMOJI_NONE = "", EMOJI_NORMAL = "normal", EMOJI_ANGRY = "angry", EMOJI_STUN = "stun", EMOJI_STARE = "stare",
        EMOJI_HAPPY = "happy", EMOJI_TALK = "talk";

    const string TextureProperty = "_MainTex";

    /// <summary>Names of the expressions.</summary>
    public List<string> myEmoji = [];

    /// <summary>Texture offset of each expression in <see cref="myEmoji"/>.</summary>
    public List<Vector2> myEmojiOffset = [];

    /// <summary>Seconds after which the face returns to normal.</summary>
    public float myHideEmojiDelay = 2;

    public MeshRenderer myLeftEye, myRightEye;

    /// <summary>Mouth and cheeks. They are separate from the eyes so that they stay visible when the robot blinks.</summary>
    public MeshRenderer myMouth;

    Routine? myHideEmojiCoroutine;
    Material[] materials = [];
    Vector2 emojiOffset, gazeOffset;

    /// <summary>How many animation states determine the expression; two while one of them fades into the next.</summary>
    int blockCount;

    /// <summary>The face of the robot in the lobby. Further robots only appear as speakers in dialogs.</summary>
    public static RobotEmoji? Instance { get; private set; }

    public bool IsBlocked => blockCount > 0;

    /// <summary>Name of the current expression.</summary>
    public string Current { get; private set; } = EMOJI_NORMAL;

    /// <summary>Additional offset of the texture, which makes the eyes follow something.</summary>
    public Vector2 GazeOffset
    {
        get => gazeOffset;
        set
        {
            gazeOffset = value;
            Slide();
        }
    }

    protected override void WhenCreated()
    {
        Instance ??= this;
        materials = [myLeftEye.Material!, myRightEye.Material!, myMouth.Material!];
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void ShowEmoji(string name, bool autoHide)
    {
        if (IsBlocked) return;
        Show(name, Vector2.Zero);
        myHideEmojiCoroutine?.Stop();
        if (autoHide && name != EMOJI_NORMAL) myHideEmojiCoroutine = this.After(myHideEmojiDelay, () => ShowEmoji(EMOJI_NORMAL, true));
    }

    /// <param name="offset">Texture offset to add to the expression's own.</param>
    public void ShowEmoji(string name, Vector2 offset)
    {
        if (!IsBlocked) Show(name, offset);
    }

    /// <summary>Shows an expression and keeps it until <see cref="Unblock"/> or another call of this method.</summary>
    public void Block(string name)
    {
        Show(name, Vector2.Zero);
        blockCount++;
    }

    public void Unblock() => blockCount--;

    void Show(string name, Vector2 offset)
    {
        Current = name;
        myLeftEye.Obj.Active = myRightEye.Obj.Active = myMouth.Obj.Active = name != EMOJI_NONE;
        var index = myEmoji.IndexOf(name);
        if (index >= 0) emojiOffset = myEmojiOffset[index] + offset;
        Slide();
    }

    void Slide()
    {
        foreach (var material in materials) material.SetTextureOffset(TextureProperty, emojiOffset + gazeOffset);
    }
}
