using Engine;

namespace Client;

/// <summary>
/// Small scene in which toys perform. Its animation calls <see cref="Act"/> with an object and a state, such as "Mop trick_flop", or with
/// an object and the value of a parameter, such as "Mop weapon=2".
/// </summary>
public sealed class ToyScene : Component
{
    const float CrossFadeSeconds = 0.08f;

    public void Act(string cue)
    {
        var words = cue.Split(' ', '=');
        var animator = Obj.Find(words[0])!.FindInChildren<Animator>()!;
        if (words.Length > 2) animator.SetInt(words[1], int.Parse(words[2]));
        else animator.CrossFade(words[1], CrossFadeSeconds);
    }
}
