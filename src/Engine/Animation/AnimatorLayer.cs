namespace Engine;

/// <summary>What one layer of an animator plays at present.</summary>
sealed class AnimatorLayer(Animator animator, AnimatorController.Layer data)
{
    /// <summary>A state that is being played, with the motion that it found.</summary>
    sealed class PlayingState(AnimatorController.State state, BoundClip? clip, PropertyAnimation? motion)
    {
        public readonly AnimatorController.State State = state;
        public readonly BoundClip? Clip = clip;
        public readonly PropertyAnimation? Animation = motion;
        public readonly float Length = clip?.Clip.Length ?? motion?.Length ?? 0;
        public float Time;

        /// <summary>Whether it has sent what happens right at its beginning.</summary>
        public bool HasSentStartEvents;

        /// <summary>Where in the motion it stands.</summary>
        public float Place => State.Loops && Length > 0 ? Time % Length : MathF.Min(Time, Length);
        public float Progress => Length <= 0 ? 1 : Time / Length;
        public StateInfo Info => new(State.Name, State.Loops, Length, Progress);
    }

    PlayingState? current, next;
    float fadeDuration, fadeElapsed;
    BoneMask? mask;
    bool hasStarted;

    public AnimatorController.Layer Data => data;
    public StateInfo Current => current?.Info ?? default;
    public StateInfo Next => next?.Info ?? default;
    public bool IsFading => next != null;

    public void Start()
    {
        if (data.Start is { } start) current = Play(data.States[start], 0, 0);
        BindModel();
    }

    /// <summary>Goes on with the clips of the model that is shown now.</summary>
    public void BindModel()
    {
        mask = data.Bones.Length > 0 ? animator.Model?.File?.Mask(data.Bones) : null;
        current = Rebind(current);
        next = Rebind(next);

        PlayingState? Rebind(PlayingState? old)
        {
            if (old == null) return null;
            var again = Play(old.State, 0, old.Time);
            again.HasSentStartEvents = old.HasSentStartEvents;
            return again;
        }
    }

    PlayingState Play(AnimatorController.State state, float share, float startSeconds)
    {
        var clip = state.Clip is { } name ? animator.Model?.FindClip(name) : null;
        var motion = clip == null && state.Clip != null ? Resources.FindOptional<PropertyAnimation>(state.Clip) : null;
        var playing = new PlayingState(state, clip, motion);
        playing.Time = share * playing.Length + startSeconds;
        return playing;
    }

    public void TransitionTo(AnimatorController.State state, float seconds, float share, float startSeconds)
    {
        var playing = Play(state, share, startSeconds);
        if (next != null) FinishFade();
        if (current == null || seconds <= 0)
        {
            var left = current;
            current = playing;
            if (hasStarted) NotifyHooks(left, enters: false);
        }
        else
        {
            next = playing;
            (fadeDuration, fadeElapsed) = (seconds, 0);
        }
        hasStarted = true;
        NotifyHooks(playing, enters: true);
    }

    /// <summary>The state that was faded to takes the place of the other.</summary>
    void FinishFade()
    {
        var left = current;
        (current, next) = (next, null);
        NotifyHooks(left, enters: false);
    }

    void NotifyHooks(PlayingState? playing, bool enters)
    {
        if (playing == null) return;
        foreach (var hook in playing.State.Hooks)
            try
            {
                if (enters) hook.Entered(animator);
                else hook.Left(animator, playing.Info);
            }
            catch (Exception error) { ComponentLifecycle.LogFailure(animator, hook.GetType().Name, error); }
    }

    public void Advance(float seconds)
    {
        if (current == null) return;
        if (!hasStarted)
        {
            // Only now, when all that was created together stands, does the first state begin.
            hasStarted = true;
            NotifyHooks(current, enters: true);
        }
        Move(current, seconds);
        if (next != null)
        {
            Move(next, seconds);
            fadeElapsed += seconds;
            if (fadeElapsed >= fadeDuration) FinishFade();
        }
        // A state can lead through several others at once, but not round in circles.
        for (var steps = 0; steps < 8 && next == null; steps++)
            if (!TryTransition()) break;
    }

    void Move(PlayingState playing, float seconds)
    {
        var speed = playing.State.SpeedParameter is { } parameter ? animator.GetParameter(parameter) : playing.State.Speed;
        var before = playing.Time;
        playing.Time = MathF.Max(before + seconds * speed, 0);
        if (playing.Animation is not { Events.Count: > 0 } motion) return;
        foreach (var call in motion.Events)
        {
            // In a motion that goes round, the next time that it comes by.
            var due = call.Time;
            if (playing.State.Loops && playing.Length > 0) due += MathF.Floor(before / playing.Length) * playing.Length;
            if (due < before && playing.State.Loops) due += playing.Length;
            // Whoever only looks at the beginning sees what happens right there, and not again when it goes on.
            var isAtStart = before == 0 && due == 0;
            var isDue = isAtStart ? !playing.HasSentStartEvents : due >= before && due < playing.Time;
            if (isDue) animator.Obj.Send(call.Message, call.Value);
        }
        playing.HasSentStartEvents = true;
    }

    bool TryTransition()
    {
        foreach (var way in data.TransitionsFromAny)
            if (way.To != current!.State.Name && CanTransition(way)) return StartTransition(way);
        foreach (var way in current!.State.Transitions)
            if (CanTransition(way)) return StartTransition(way);
        return false;
    }

    bool StartTransition(AnimatorController.StateTransition way)
    {
        animator.ConsumeTriggers(way.Conditions);
        TransitionTo(data.States[way.To], way.Fade, 0, 0);
        return true;
    }

    bool CanTransition(AnimatorController.StateTransition way)
    {
        if (way.MinProgress >= 0 && current!.Progress < way.MinProgress) return false;
        foreach (var condition in way.Conditions)
            if (!condition.IsMet(animator.GetParameter(condition.Parameter))) return false;
        return true;
    }

    float FadeProgress => next == null ? 0 : Math.Clamp(fadeElapsed / fadeDuration, 0, 1);

    /// <summary>Says what this layer makes of the fields that its motions move.</summary>
    public void AnimateFields()
    {
        Apply(current, 1 - FadeProgress);
        Apply(next, FadeProgress);

        void Apply(PlayingState? playing, float share)
        {
            if (playing?.Animation is not { } motion) return;
            foreach (var track in motion.Tracks)
            {
                var target = animator.GetTarget(track);
                target.BlendedValue += (track.Curve.Evaluate(playing.Place) - target.BaseValue) * share;
            }
        }
    }

    public void BlendInto(Pose pose, Pose scratch, Pose blended, Pose rest)
    {
        if (current?.Clip == null && next?.Clip == null) return;
        blended.Set(data.IsAdditive ? rest : pose);
        current?.Clip?.Sample(current.Place, blended);
        if (next != null)
        {
            scratch.Set(data.IsAdditive ? rest : pose);
            next.Clip?.Sample(next.Place, scratch);
            blended.Blend(scratch, FadeProgress);
        }
        if (data.IsAdditive) pose.Add(blended, rest, mask);
        else pose.Blend(blended, 1, mask);
    }
}
