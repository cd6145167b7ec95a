using Engine;

namespace Client;

/// <summary>
/// Lets toys act in a small scene. Its motion calls "Act" with who and what: "Mop trick_flop", or "Mop weapon=2" for a parameter.
/// </summary>
public sealed class ToyScene : Component
{
    const float Fade = 0.08f;

    public void Act(string cue)
    {
        var words = cue.Split(' ', '=');
        var animator = Obj.Find(words[0])!.FindInChildren<Animator>()!;
        if (words.Length > 2) animator.SetInt(words[1], int.Parse(words[2]));
        else animator.CrossFade(words[1], Fade);
    }
}
