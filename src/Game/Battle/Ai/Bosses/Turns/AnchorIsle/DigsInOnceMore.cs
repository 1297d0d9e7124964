using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He comes down on whoever pulled him out, with all his weight. Who has stepped aside finds him stuck once more, as deep as at first, and one blow has him out.</summary>
internal sealed class DigsInOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>So much of him is in the ground, as a share of his height; so fast he goes in and comes out. His hole stays for so long.</summary>
    private const float Deep = 0.36f, Pace = 7, HoleSize = 1.25f, HoleStays = 5;

    private float sunk;

    public override void Play()
    {
        base.Play();
        var isStuck = IsWorth > 0;
        if (isStuck && sunk == 0)
        {
            Show("dug_hole", Guest.Object.Position, HoleSize).Destroy(HoleStays);
            Rolling.Dust(Guest.Object.Position);
            FightSounds.Tell("quake", Guest);
        }

        if (!isStuck && sunk == 0)
            return;
        sunk = Maths.MoveTowards(sunk, isStuck ? Deep * ThirdCamera.HeightOf(Guest.Object) : 0, Pace * Time.Delta);
        Guest.Lean(Vector3.UnitZ, 0, -sunk);
    }

    public override void End()
    {
        base.End();
        Guest.Lean(Vector3.UnitZ, 0);
    }
}
