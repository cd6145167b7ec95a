using System.Reflection;
using System.Runtime.CompilerServices;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Has the game's own code compiled beside the frames. Else the first frames of a match would do it, several hundred methods at once, and
/// the player would wait for them.
/// </summary>
static class JitWarmup
{
    const BindingFlags DeclaredMembers =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static bool hasBegun;

    /// <summary>Begins, once for each run of the program.</summary>
    public static void Start()
    {
        if (hasBegun) return;
        hasBegun = true;
        new Thread(Compile) { Name = "Code ahead", IsBackground = true, Priority = ThreadPriority.BelowNormal }.Start();
    }

    static void Compile()
    {
        Assembly[] assemblies = [typeof(JitWarmup).Assembly, typeof(Loop).Assembly, typeof(Game).Assembly];
        var methods = from assembly in assemblies
                      from type in assembly.GetTypes()
                      where !type.ContainsGenericParameters && !type.IsSubclassOf(typeof(Delegate))
                      from method in (MethodBase[])[.. type.GetConstructors(DeclaredMembers), .. type.GetMethods(DeclaredMembers)]
                      where !method.IsAbstract
                      select method;
        foreach (var method in methods) Compile(method);
    }

    static void Compile(MethodBase method)
    {
        try
        {
            if (method is MethodInfo { IsGenericMethodDefinition: true } open)
            {
                // All classes share one compiled form of a generic method, so any that fits will do.
                var fitting = open.GetGenericArguments().Select(static type => type.BaseType!);
                method = open.MakeGenericMethod([.. fitting]);
            }
            // Without an address, methods that are called by way of an interface are left out: all routines, for one.
            method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        catch (Exception)
        {
            // It will be compiled when somebody calls it, and whatever is wrong told then.
        }
    }
}
