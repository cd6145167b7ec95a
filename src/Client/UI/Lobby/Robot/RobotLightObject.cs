using Engine;

namespace Client;

/// <summary>Light on the robot, which is off until it is opened.</summary>
public class RobotLightObject : Component
{
    public List<Particles> myParticles = [];

    Animator? myAnimator;

    /// <param name="animate">Whether the light turns on gradually rather than immediately.</param>
    public void Open(bool animate)
    {
        if (animate && Animator is { } animator) animator.Enabled = true;
        else
            foreach (var particles in myParticles) particles.Prewarm = true;
        Obj.Active = true;
    }

    /// <summary>Plays an animation of the light, if it has any.</summary>
    public void PlayAnimation(string state) => Animator?.Play(state);

    Animator? Animator => myAnimator ??= Obj.Get<Animator>();
}
