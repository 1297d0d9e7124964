using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Officer Gull takes one of the player's skills, button and all, and flies about with it. He can't resist chips: whoever holds one up below him sees him swallow it. Each makes him
/// rounder, and the third is more than his wings carry.
/// </summary>
internal sealed class Confiscates(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>How high he flies and how large he is, for each chip that he has had.</summary>
    private static readonly (float High, float Size)[] Heaviness = [(1.5f, 1), (1.1f, 1.18f), (0.6f, 1.38f), (0, 1.6f)];

    /// <summary>Where they lie on his floor, as one sees it.</summary>
    private static readonly (float Far, float Right)[] Places = [(-1.2f, 0), (0.2f, 1.9f), (0.2f, -1.9f)];

    private static readonly string[] Words = ["ChipsOne", "ChipsTwo", "ChipsThree"];

    private const float Round = 1.5f, RoundSeconds = 7, Sinks = 2.5f, Begins = 1.8f, Chews = 1.1f, Puzzled = 6;
    private const float Takes = 0.85f, Feeds = 1.15f, ChipLies = 0.12f, OverHead = 0.85f, RingSize = 1.3f, OverGround = 0.06f;
    /// <summary>Whoever has their skill back by then was quick.</summary>
    private const float Quick = 8;

    private const float FlapSeconds = 0.9f, WordsSeconds = 1.8f, Lies = 6.5f;
    private const string Flaps = "flaps";

    private readonly List<SceneObject> chips = [];
    private SceneObject? ring, carried;
    private float high, turn, flapsAt, waits = Begins;
    private int eaten;

    public override SceneObject? Beckons => ring.Alive();

    protected override float Waits => 17;

    protected override bool IsDone => eaten == Places.Length && high <= 0;

    public override bool IsUp => true;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Guest.Object.Position);
        turn = Maths.Bearing(Guest.Object.Position - Middle);
        FightTouch._instance.Alive()?.Take(() => Beak);
        foreach (var (far, right) in Places)
            chips.Add(Show("great_chip", Beyond(far, right) + Vector3.UnitY * ChipLies));
        ring = Show("ring_gold", chips[0].Position, RingSize);
    }

    public override void Play()
    {
        Fly();
        if (CharacterManager.Steered is not { isDie: false } hero || Since < waits || eaten == Places.Length)
            return;
        if (eaten == 0 && Since > Puzzled)
            Hint("TurnConfiscates");
        if (carried == null && chips.Count > 0)
        {
            var chip = chips.MinBy(chip => Between(chip.Position, hero.Object.Position))!;
            ring!.Position = chip.Position with { Y = Middle.Y + OverGround };
            if (Between(chip.Position, hero.Object.Position) < Takes)
                PickUp(hero, chip);
            return;
        }

        ring!.Position = Guest.Object.Position with { Y = Middle.Y + OverGround };
        if (carried != null && Between(Guest.Object.Position, hero.Object.Position) < Feeds)
            Feed();
    }

    public override void End()
    {
        base.End();
        chips.ForEach(static chip => chip.Alive()?.Destroy());
        carried.Alive()?.Destroy();
        ring.Alive()?.Destroy();
        FightTouch._instance.Alive()?.GiveBack();
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing(Flaps);
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, Round, Middle));
        if (eaten == Places.Length)
        {
            Mind.Outwit("outwitted", Lies);
            if (Since < Quick)
                SceneBaseManager.instance.Alive()?.Note(Feats.Hat);
            return;
        }

        Boast("ChipsNone", WordsSeconds);
    }

    private Vector3 Beak => Guest.GetComponent<ModelRenderer>().Alive() is { } body ? body.DrawnAt(Bone.Head).Translation + Guest.Object.Forward * (0.34f * Guest.Object.LocalScale.X) : Guest.Object.Position;

    private void Fly()
    {
        var to = Heaviness[eaten].High;
        high = Maths.MoveTowards(high, to, Sinks * Time.Delta * (eaten == Places.Length ? 2 : 1));
        turn += 360 / RoundSeconds * Time.Delta;
        var way = Vector3.Transform(Vector3.UnitZ, Maths.Turn(turn, Vector3.UnitY));
        var place = Middle + way * Round + Vector3.UnitY * high;
        Guest.Object.Position = eaten == Places.Length ? Guest.Object.Position with { Y = place.Y } : Vector3.Lerp(Guest.Object.Position, place, Math.Min(1, 6 * Time.Delta));
        Guest.Object.LookAt(Guest.Object.Position + Maths.RightOf(way));
        if (Since < flapsAt)
            return;
        flapsAt = Since + FlapSeconds;
        Pose(Flaps);
    }

    private void PickUp(CharacterState hero, SceneObject chip)
    {
        chips.Remove(chip);
        carried = chip;
        Stuck.On(hero, Bone.Head, chip, new Vector3(0, OverHead, 0), new Vector3(0, 0, 78));
        AudioController.Instance.PlayMusic(0, 5, "item", hero, true);
    }

    /// <summary>It is gone at a gulp.</summary>
    private void Feed()
    {
        carried!.Destroy();
        carried = null;
        Say(Words[eaten], WordsSeconds);
        eaten++;
        waits = Since + Chews;
        Mind.Grow(Heaviness[eaten].Size);
        FightSounds.Tell("gear-hook", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Rolling.Dust(Guest.Object.Position);
        if (eaten == Places.Length)
            ring!.Active = false;
    }
}
