using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What he holds out: where it hangs, how it browns, and the blows that it meets.
internal sealed partial class Toasts
{
    /// <summary>White bread gives way so far.</summary>
    private const float Gives = 0.3f;

    /// <summary>Of what was missed only that comes again. A row always begins where the hero stands: they run along it, and the next time back.</summary>
    private void HoldOut(CharacterState hero)
    {
        var (size, _, slices) = Now.Batches[batch];
        if (again.Length > 0 || slices.Length > Pair)
        {
            var side = SideOf(hero) < 0 ? 1 : -1;
            slices = [.. (again.Length > 0 ? again : slices.Select(static slice => slice.Aside)).OrderBy(aside => aside * side).Zip(slices, static (aside, slice) => (aside, slice.Brown))];
        }

        // As each new round begins a fork comes down at their feet, and the bread takes so much longer: off the red first, then strike.
        var later = round > 0 && batch == 0 && again.Length == 0 ? Forks : 0;
        if (later > 0)
            ComeBackAt(hero, hero.maxHp * Pricks, Fork, Large);
        var (left, right) = RoomFor(hero, slices);
        foreach (var (aside, brown) in slices)
        {
            var place = Middle + Vector3.UnitY * (IsGreat ? High : High + OverHeads) + Maths.RightOf(IntoPicture) * (slices.Length == 1 ? BesideHero(hero, aside) : aside < SideOf(hero) ? aside - left : aside + right);
            var fork = Show(Fork, place, Math.Min(size, Large));
            fork.LookAt(place - IntoPicture);
            var bread = new Bread(Show(Slice, place, size), fork, size, aside, Since + brown + later, brown + later);
            bread.Thing.Rotation = IsGreat ? fork.Rotation * Maths.Turn(-LiesBack, Vector3.UnitX) : fork.Rotation;
            breads.Add(bread);
        }

        tooSoon = 0;
        Pose("exclaim");
        Gasp("wait");
        Stoke();
        FightSounds.Tell("silenced", Guest);
    }

    /// <summary>Its colour is all there is to see: a single one hangs where the hero doesn't hide it, nor stands in it. The great one is only turned over, and comes down where it was.</summary>
    private float BesideHero(CharacterState hero, float aside)
    {
        const float free = 1.1f, ofGreat = 1.75f;
        if (IsGreat && batch > 0)
            return greatAside;
        var stands = SideOf(hero);
        var room = IsGreat ? ofGreat : free;
        return greatAside = Math.Abs(stands - aside) >= room ? aside : stands + (stands < 0 ? room : -room);
    }

    /// <summary>Whoever stands further back is seen where a row hangs: it opens for them, by so much to each side.</summary>
    private (float Left, float Right) RoomFor(CharacterState hero, (float Aside, float Brown)[] slices)
    {
        const float free = 0.5f, atRow = HerosBehind + 0.25f;
        if (Vector3.Dot(hero.Object.Position - Middle, IntoPicture) < atRow)
            return default;
        var stands = SideOf(hero);
        return (Lacks(slices.Where(slice => slice.Aside < stands)), Lacks(slices.Where(slice => slice.Aside >= stands)));

        float Lacks(IEnumerable<(float Aside, float Brown)> there) => there.Select(slice => free - Math.Abs(slice.Aside - stands)).Append(0).Max();
    }

    private float SideOf(CharacterState hero) => Vector3.Dot(hero.Object.Position - Middle, Maths.RightOf(IntoPicture));

    /// <summary>True once it is nothing but coal.</summary>
    private bool Brown(Bread bread)
    {
        var over = Since - bread.GoldenAt;
        var looks = bread.Thing.GetComponent<ModelRenderer>()!;
        looks.Tint = over < 0 ? Colour.Lerp(White, Done, MathF.Pow(Math.Max(0, 1 + over / bread.Takes), 2) * Pale) : Colour.Lerp(Done, Burnt, Math.Clamp((over - Golden) / Burns, 0, 1));
        var isGolden = over >= 0 && over < Golden;
        if (isGolden != bread.IsGolden)
        {
            bread.IsGolden = isGolden;
            looks.Outline = isGolden ? Shine : Colour.Clear;
            bread.Thing.LocalScale = new Vector3(isGolden && !IsGreat ? Pops * bread.Size : bread.Size);
            FightSounds.Tell(isGolden ? "bells" : "steam", Guest);
            if (!isGolden)
                Rolling.Dust(bread.Thing.Position);
            Gasp(isGolden ? "exclaim" : "startle");
            Pose(isGolden ? "span" : "startle"); // nobody loves it as he does
        }

        return over > Golden + Black;
    }

    private void Strike(CharacterState hero, bool isSkill)
    {
        struckAt = Since;
        var next = NextFor(hero);
        struck = SeenAt(next);
        if (Since > next.GoldenAt + Golden + Late)
        {
            Burn(hero, next); // coal breaks at a touch
        }
        else if (Since > next.GoldenAt - Soon)
        {
            tooSoon = 0;
            LeapAt(hero, next);
            Give(hero, next);
            if (isSkill)
                breads.Where(static bread => bread.IsGolden).ToList().ForEach(bread => Give(hero, bread)); // a skill reaches all of them
        }
        else
        {
            next.Thing.GetComponent<ModelRenderer>().Alive()?.Shake(IntoPicture * Gives, up: Gives); // it is soft yet: the blow has met it, and nothing more
            if (!isSkill && !hero.attackTarget.IsStanding() && Since > next.GoldenAt - next.Takes + IsNew) // else it was meant for somebody, or was only a leap
                TooEarly(hero, next);
        }
    }

    /// <summary>Nobody fells bread from across the fire: whoever has no bow leaps to where their weapon meets it.</summary>
    private static void LeapAt(CharacterState hero, Bread bread)
    {
        const float arm = 1.15f, least = 0.25f;
        var way = BattleUtil.Flat(bread.Thing.Position - hero.Object.Position);
        if (!hero.IsShooter && way.Length() - arm is > least and var far)
            HopTo(hero, hero.Object.Position + Vector3.Normalize(way) * far);
    }

    /// <summary>What hangs high is seen further back than it is: whoever turned to the fire below it would strike away from it.</summary>
    private Vector3 SeenAt(Bread bread)
    {
        const float back = 0.9f;
        return bread.Thing.Position + IntoPicture * ((bread.Thing.Position.Y - Middle.Y - Hand) * back);
    }

    /// <summary>Of several golden ones that to which the hero has turned.</summary>
    private Bread NextFor(CharacterState hero) =>
        breads.Where(static bread => bread.IsGolden).MaxBy(bread => Vector3.Dot(hero.Object.Forward, Vector3.Normalize(BattleUtil.Flat(SeenAt(bread) - hero.Object.Position)))) ?? breads.MinBy(static bread => bread.GoldenAt)!;

    /// <summary>It is cold again, and has to begin anew, with all that come after it; until he has had enough.</summary>
    private void TooEarly(CharacterState hero, Bread next)
    {
        var late = Since + next.Takes - next.GoldenAt;
        breads.ForEach(bread => bread.GoldenAt += late);
        Mind.Judge(false);
        FightSounds.Tell("blocked", Guest);
        if (++tooSoon < Patience)
        {
            Mind.Speak(words[TooSoon], WordsSeconds);
            return;
        }

        missed.AddRange(breads.Select(static bread => bread.Aside));
        breads.Where(bread => bread != next).ToList().ForEach(bread =>
        {
            Remove(bread);
            bread.Thing.Destroy();
        });
        Remove(next);
        Blame(hero, next.Thing, hero.currentHp * Slaps, Raw);
        Pose("laugh");
        Gasp("laugh");
    }

    private void Remove(Bread bread)
    {
        bread.Fork.Destroy();
        breads.Remove(bread);
    }

    /// <summary>A slice on its fork.</summary>
    private sealed class Bread(SceneObject thing, SceneObject fork, float size, float aside, float goldenAt, float takes)
    {
        public SceneObject Thing => thing;

        public SceneObject Fork => fork;

        public float Size => size;

        public float Aside => aside;

        public float Takes => takes;

        public float GoldenAt { get; set; } = goldenAt;

        public bool IsGolden { get; set; }

        public void Clear()
        {
            thing.Alive()?.Destroy();
            fork.Alive()?.Destroy();
        }
    }
}
