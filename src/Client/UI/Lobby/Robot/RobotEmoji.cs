using System.Numerics;
using Engine;

namespace Client;

/// <summary>The robot's face. All expressions lie on one picture, which slides behind the eyes.</summary>
public sealed class RobotEmoji : Component
{
    public const string
        EMOJI_NONE = "", EMOJI_NORMAL = "normal", EMOJI_ANGRY = "angry", EMOJI_STUN = "stun", EMOJI_STARE = "stare",
        EMOJI_HAPPY = "happy", EMOJI_TALK = "talk";

    const string TextureProperty = "_MainTex";

    /// <summary>The expressions, and where each lies on the picture.</summary>
    public List<string> myEmoji = [];
    public List<Vector2> myEmojiOffset = [];

    /// <summary>Seconds after which the face returns to normal.</summary>
    public float myHideEmojiDelay = 2;

    public MeshRenderer myLeftEye, myRightEye;

    Routine? myHideEmojiCoroutine;
    Material[] materials = [];
    Vector2 emojiOffset, gazeOffset;
    bool myBlock;

    /// <summary>The lobby's robot. Others only lend their faces to what is said.</summary>
    public static RobotEmoji? Instance { get; private set; }

    /// <summary>The expression that is shown.</summary>
    public string Current { get; private set; } = EMOJI_NORMAL;

    /// <summary>How far the face slides to look after something, on top of its expression.</summary>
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
        materials = [myLeftEye.Material!, myRightEye.Material!];
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public void ShowEmoji(string name, bool autoHide)
    {
        if (myBlock) return;
        Show(name, Vector2.Zero);
        myHideEmojiCoroutine?.Stop();
        if (autoHide && name != EMOJI_NORMAL) myHideEmojiCoroutine = this.After(myHideEmojiDelay, () => ShowEmoji(EMOJI_NORMAL, true));
    }

    /// <param name="offset">How far the face slides from the expression's place.</param>
    public void ShowEmoji(string name, Vector2 offset)
    {
        if (!myBlock) Show(name, offset);
    }

    /// <summary>Keeps the present expression until <see cref="Unblock"/>.</summary>
    public void Block() => myBlock = true;
    public void Unblock() => myBlock = false;

    void Show(string name, Vector2 offset)
    {
        Current = name;
        myLeftEye.Obj.Active = myRightEye.Obj.Active = name != EMOJI_NONE;
        var at = myEmoji.IndexOf(name);
        if (at >= 0) emojiOffset = myEmojiOffset[at] + offset;
        Slide();
    }

    void Slide()
    {
        foreach (var material in materials) material.SetTextureOffset(TextureProperty, emojiOffset + gazeOffset);
    }
}
