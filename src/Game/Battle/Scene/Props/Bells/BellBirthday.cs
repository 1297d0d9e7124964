/*
 * Puts a hat on whoever hears the bell, lets them hop, and has them throw cake that heals the
 * steered hero as it lands. BellDeed calls Prepare once, then Draw each frame, and Act only where
 * there is a foe, so those merely shown throw nothing.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The third bell: they are sure that it is the player's birthday. They put their hats on, hop, and hand round cake, which does the hero good.</summary>
internal sealed class BellBirthday : BellDeed
{
    private const string Hat = "party_hat", Cake = "cake_piece";
    private const float Hop = 0.42f, First = 0.9f, Late = 0.22f, Again = 1.3f, GuestsAgain = 0.8f, Flies = 0.6f, High = 1.3f, CakeSize = 0.6f, GuestsCake = 0.8f, Sits = 0.25f, HatSize = 0.65f;
    private const float Slice = 0.03f, GuestsSlice = 0.09f, Enough = 0.5f;

    private SceneObject? hat;

    protected override void Prepare()
    {
        if (Skins is not [var skin, ..] || skin.Alive() is null)
            return;
        var tall = ThirdCamera.HeightOf(Object);
        hat = new SceneObject(Hat, Object.Parent) { Position = Object.Position, LocalScale = new Vector3(HatSize * tall), Layer = Object.Layer }.LookLike(Hat);
        Stuck.On(skin, Bone.Head, hat, new Vector3(0, Sits, 0));
        foreach (var one in Skins)
            one.Alive()?.Act("claps");
    }

    protected override Matrix4x4 Draw(float since)
    {
        // Half a hop apart for each place, so one is at the top as the next touches ground; the
        // lean changes sides with each hop.
        var step = since / Hop + Place * 0.5f;
        return Put(up: 0.16f * MathF.Abs(MathF.Sin(step * MathF.PI)), roll: 9 * MathF.Sin(step * MathF.PI));
    }

    protected override void Act(CharacterState foe, float since)
    {
        // With 5 seconds, the one at place 0 throws at 0.9, 2.2 and 3.5; 4.8 is past 4.4, after
        // which a slice could no longer land in time.
        var first = First + Late * Place;
        if (since < Seconds - Flies && IsEach(IsGuest ? GuestsAgain : Again, first))
            HandRound(foe);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The hat hangs under the parent, not under its wearer, so it has to be removed
        // separately.
        hat.Alive()?.Destroy();
    }

    private void HandRound(CharacterState foe)
    {
        if (Hero is not { } hero)
            return;
        var slice = new SceneObject(Cake, Object.Parent) { Position = foe.Object.Position + Vector3.UnitY, LocalScale = new Vector3(IsGuest ? GuestsCake : CakeSize) }.LookLike(Cake);
        var worth = IsGuest ? GuestsSlice : Slice;
        Tossed.Begin(slice, () => hero.Alive() is { } at ? at.Object.Position + new Vector3(0, Enough, 0) : slice.Position, High, Flies, 1, () =>
        {
            slice.Destroy();
            // The hero may have fallen while the slice flew; then it is gone without healing.
            if (!hero.IsStanding())
                return;
            hero.Hp(-(int)(worth * hero.maxHp), HUDType.Cure, true, hero, false);
            FightSounds.Tell("munches", hero);
        });
    }
}
