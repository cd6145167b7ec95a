using System.Collections;
using Engine;

namespace Client;

/// <summary>Makes objects flash one after another, each for a while, if they are visible.</summary>
public sealed class FlashObjectManager : Component
{
    /// <summary>The animator state that moves the light across an object.</summary>
    const string ANI_NAME_PLAY = "state0";

    sealed class RenderNode(List<Renderer> renders)
    {
        public readonly List<Renderer> renders = renders;

        /// <summary>The effect of each renderer and the animator that moves it; null before the first flash.</summary>
        public List<(FlashObject Effect, Animator Animator)>? flashObjs;
    }

    readonly Dictionary<int, RenderNode> myNodes = [];

    /// <summary>The objects in the order of their turns. Removed ones are skipped when their turn comes.</summary>
    readonly Queue<int> myHandles = [];
    int myHandleST;

    /// <summary>How long each object flashes, in seconds.</summary>
    public float myInterTime = 3;
    public AnimatorController myAnimatorController;

    public static FlashObjectManager? Instance { get; private set; }

    protected override void WhenStarted()
    {
        Instance = this;
        Run(TakeTurns());
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <returns>A handle for <see cref="DestroyNode"/>.</returns>
    public int CreateNode(List<Renderer> rnds)
    {
        myHandleST++;
        myNodes[myHandleST] = new(rnds);
        myHandles.Enqueue(myHandleST);
        return myHandleST;
    }

    public void DestroyNode(int handle)
    {
        if (!myNodes.Remove(handle, out var node)) return;
        foreach (var (effect, animator) in node.flashObjs ?? [])
        {
            ShaderEffect.Destroy(effect);
            animator.Destroy();
        }
        node.flashObjs = null;
    }

    IEnumerator TakeTurns()
    {
        while (true)
        {
            if (!myHandles.TryDequeue(out var handle))
            {
                yield return Wait.Seconds(1);
                continue;
            }
            if (myNodes.TryGetValue(handle, out var node))
            {
                myHandles.Enqueue(handle);
                if (node.renders.Count > 0 && node.renders[0].IsVisible)
                {
                    Flash(node);
                    yield return Wait.Seconds(myInterTime);
                    UnFlash(node);
                }
            }
            yield return null;
        }
    }

    void Flash(RenderNode node)
    {
        if (node.flashObjs == null)
        {
            node.flashObjs = [];
            foreach (var renderer in node.renders)
            {
                if (!renderer.IsAlive()) continue;
                var animator = renderer.Obj.Add<Animator>();
                node.flashObjs.Add((FlashObject.Create(renderer), animator));
                animator.Culling = AnimatorCulling.Always;
                animator.Controller = myAnimatorController;
                animator.Play(ANI_NAME_PLAY);
            }
            return;
        }
        foreach (var (effect, animator) in node.flashObjs)
        {
            if (!effect.myRender.IsAlive()) continue;
            effect.Recreate();
            animator.Enabled = true;
            animator.Play(ANI_NAME_PLAY);
        }
    }

    static void UnFlash(RenderNode node)
    {
        foreach (var (effect, animator) in node.flashObjs ?? [])
        {
            ShaderEffect.Destroy(effect);
            animator.Enabled = false;
        }
    }
}
