using System.Reflection;
using System.Runtime.CompilerServices;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Compiles the game's code on a background thread. Otherwise the first frames of a match would have to compile several hundred methods,
/// and the player would notice the delay.
/// </summary>
static class JitWarmup
{
    const BindingFlags DeclaredMembers =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static bool hasBegun;

    /// <summary>Starts compiling, once per run of the program.</summary>
    public static void Start()
    {
        if (hasBegun) return;
        hasBegun = true;
        new Thread(Compile) { Name = "JIT warm-up", IsBackground = true, Priority = ThreadPriority.BelowNormal }.Start();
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
                // Generic methods share one compiled form for all classes, so any classes that meet the constraints will do.
                var typeArguments = open.GetGenericArguments().Select(static type => type.BaseType!);
                method = open.MakeGenericMethod([.. typeArguments]);
            }
            // Without this call, methods that are called through an interface are not compiled, such as those of all routines.
            method.MethodHandle.GetFunctionPointer();
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        catch (Exception)
        {
            // The method will be compiled on its first call, which also reports any error.
        }
    }
}
