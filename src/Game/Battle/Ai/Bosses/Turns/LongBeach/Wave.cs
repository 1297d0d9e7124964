using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wave that rolls across a pool, along red ground: it is where the player's hero was as that comes down.</summary>
internal sealed class Wave
{
    /// <summary>One sees where it will come for so long, and it rolls so fast.</summary>
    private const float Seconds = 1.6f, Pace = 3;

    /// <summary>It draws itself up as its ground turns red, so far from them at most, and waits there until it has to set off: nobody wonders what the red is for.</summary>
    private const float Swells = 0.35f, Farthest = 2.8f;

    /// <summary>Half as wide as its red ground, so tall and so long.</summary>
    private const float Half = 0.6f, Tall = 0.55f, Long = 0.5f;

    private readonly EffectBossWarn red;
    private readonly SceneObject body;
    private readonly Vector3 here, way;
    private readonly float ends, begins, wide;
    private float past;
    private bool hasLanded;

    /// <param name="mark">Where its red ground hangs.</param>
    /// <param name="here">Where whoever it is for stands.</param>
    /// <param name="way">Along that it rolls, from whichever end is further from them: one sees it come.</param>
    /// <param name="meets">It has met them.</param>
    public Wave(CharacterState guest, SceneObject mark, SceneObject body, Vector3 middle, Vector3 here, Vector3 way, Action meets)
    {
        var off = BattleUtil.Flat(here - middle);
        if (Vector3.Dot(off, way) > 0)
            way = -way;
        (this.body, this.here, this.way) = (body, here, way);
        var along = Vector3.Dot(off, way);
        const float rim = Tide.Rim - 0.7f; // whoever waits on the shore stays dry
        var half = MathF.Sqrt(MathF.Max(along * along - off.LengthSquared() + rim * rim, 1));
        (begins, ends) = (Math.Min(Farthest, half - along), -half - along);
        wide = 1.2f * Half / body.GetComponent<ModelRenderer>()!.Model!.Plain.High.X;
        body.LookAt(body.Position - way);
        red = mark.AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(Boss_AI.Lane)!, guest, here + way * ends, Seconds, Maths.Bearing(way), size: new Vector2(Half, begins - ends), lands: mark =>
        {
            hasLanded = true;
            if (CharacterManager.Steered is { isDie: false } hero && mark.Meets(hero))
                meets();
        });
        Roll();
    }

    public bool IsOver { get; private set; }

    /// <summary>Asked in each picture.</summary>
    public void Roll()
    {
        if (hasLanded)
            past += Time.Delta;
        var left = red.Lands - Time.Seconds;
        var off = Math.Min(begins, Pace * (hasLanded ? -past : left));
        body.LocalScale = new Vector3(wide, Tall * (hasLanded ? 1 : Maths.Smooth(Math.Min(1, (Seconds - left) / Swells))), Long);
        body.Position = here + way * off;
        if (off < ends || red.IsFree && !hasLanded)
            End();
    }

    public void End()
    {
        IsOver = true;
        body.Alive()?.Destroy();
        red.Alive()?.Cancel();
        red.Alive()?.Object.Destroy(1);
    }
}
