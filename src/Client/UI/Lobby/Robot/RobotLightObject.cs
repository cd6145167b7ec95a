using Engine;

namespace Client;

/// <summary>A light on the robot. It is dark until it is opened.</summary>
public class RobotLightObject : Component
{
    public List<Particles> myParticles = [];

    Animator? myAnimator;

    /// <param name="animate">Whether it lights up, rather than being lit at once.</param>
    public void Open(bool animate)
    {
        if (animate && Motions is { } motions) motions.Enabled = true;
        else
            foreach (var particles in myParticles) particles.Prewarm = true;
        Obj.Active = true;
    }

    /// <summary>Moves the light, if it can move.</summary>
    public void PlayAnimation(string state) => Motions?.Play(state);

    Animator? Motions => myAnimator ??= Obj.Get<Animator>();
}
