using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>Where one is safe beside marked ground, and from where one runs there.</summary>
/// <param name="Half">Half of its width.</param>
/// <param name="Strength">1 for as long as one has to go there; then it fades.</param>
public readonly record struct GreenStep(Vector3 From, Vector3 At, float Half, float Strength)
{
    /// <summary>One has to go there.</summary>
    public bool IsWanted => Strength >= 1;
}

/// <summary>
/// Draws it over all that lies on the ground, marks included: a green disc in a white edge with two soles, and white arrows that run there from the hero's feet. Whoever stands before it only dims it.
/// </summary>
internal sealed class GreenStepRenderer
{
    /// <summary>Above all marked ground; and what shows of it through a body.</summary>
    private const float Lift = 0.25f, ThroughBodies = 0.4f;

    private readonly Vector4[] viewRows = new Vector4[4];
    private Shader? shader;
    private uint nothing;

    public void Draw(View view, bool isUpsideDown)
    {
        if (view.WayOff is not { Strength: > 0 } step)
            return;
        if (nothing == 0)
            nothing = Rlgl.LoadVertexArray();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply); // this ends the library's own batch, and with it any shader
        view.Rows(viewRows, isUpsideDown);
        (shader ??= new Shader("step")).Use();
        Shader.Set(shader.Find("view"), viewRows);
        Shader.Set(shader.Find("from"), new Vector4(step.From with { Y = step.At.Y + Lift }, Time.Seconds));
        Shader.Set(shader.Find("to"), new Vector4(step.At with { Y = step.At.Y + Lift }, step.Half));
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DisableDepthTest();
        DrawOnce(step.Strength * ThroughBodies);
        Rlgl.EnableDepthTest();
        DrawOnce(step.Strength);
        Rlgl.DisableVertexArray();
    }

    public void Free()
    {
        shader?.Free();
        if (nothing != 0)
            Rlgl.UnloadVertexArray(nothing);
    }

    private void DrawOnce(float strength)
    {
        const int corners = 6;
        Shader.Set(shader!.Find("strength"), strength);
        Rlgl.DrawVertexArray(0, corners);
    }
}
