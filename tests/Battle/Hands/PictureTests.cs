/*
 * Runs real levels and measures what the camera and the labels make of them. Most tests put units
 * at chosen places with Fight.Put, let the host run and turn positions into viewport shares, where
 * 0 to 1 is inside the picture. Those about a guest first call Meet, which brings the hero to him
 * and stops his AI. xUnit makes a new instance for each case, so the host and the input device
 * start fresh, and the constructor makes the UI root before a level begins.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What the player sees of a fight: whom the picture shows, and the numbers in it.</summary>
public sealed class PictureTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public PictureTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    private static CharacterState Hero => CharacterManager.playerCS!;

    /// <summary>
    /// Grows with how large the hero looks and serves only for ratios. Depth is taken along the
    /// view, so a step sideways alone doesn't change it. With a field of 90 degrees and a depth of
    /// 10 it is 0.1, and at a depth of 20 half of that. Without a camera it is 0.
    /// </summary>
    private static float HerosSize => Camera.Main is { } eye ? 1 / (MathF.Tan(eye.FieldOfView * Maths.Radians / 2) * Vector3.Dot(Hero.Object.Position - eye.Object.Position, eye.Object.Forward)) : 0;

    [Fact]
    public void The_picture_still_follows_who_has_stood_there_for_long()
    {
        using var level = new LevelTrial(host, 101, "yx_010");
        host.Run(1);
        Walk();
        // The long stand is what is tested: the second walk has to move the picture as the first
        // did.
        host.Run(45);
        Walk();
        var at = Camera.Main!.ToViewport(Hero.Object.Position);
        Assert.True(at.X is > 0.2f and < 0.8f && at.Y is > 0.1f and < 0.9f, $"the hero is at {at}");

        void Walk()
        {
            hands.Press(Key.W);
            host.Run(2);
            hands.Release(Key.W);
        }
    }

    [Theory]
    [InlineData(Key.W)]
    [InlineData(Key.D)]
    public void The_picture_stands_a_quarter_of_a_second_after_the_hero(Key key)
    {
        using var level = new LevelTrial(host, 110, "yx_010 60");
        Meet(level);
        hands.Press(key);
        host.Run(0.8f);
        hands.Release(key);
        host.Run(0.25f);
        // Taken a quarter of a second after the key is up. A second later the hero's place in the
        // picture may differ by less than 0.02. Depth is set to zero on both sides, since it is no
        // place in the picture, and the paces walked are only for the message.
        var (at, stood) = (Camera.Main!.ToViewport(Hero.Object.Position), Hero.Object.Position);
        host.Run(1);
        var (slid, went) = (Vector3.Distance(at with { Z = 0 }, Camera.Main!.ToViewport(Hero.Object.Position) with { Z = 0 }), Vector3.Distance(stood, Hero.Object.Position));
        Assert.True(slid < 0.02f, $"it slides on by {slid:P1} of its size, the hero by {went:0.0} paces");
    }

    /// <summary>Neither grows small for it.</summary>
    [Fact]
    public void A_boss_who_fights_is_in_the_picture_on_each_side_of_the_hero()
    {
        using var level = new LevelTrial(host, 110, "yx_010 60");
        var boss = Meet(level);
        // met is the direction of the picture before anything is moved. Later rounds are held
        // against it, so a slow turn over several rounds is found as well.
        var (middle, met) = (boss.Object.Position, ThirdCamera.instance!.IntoPicture);
        var sizes = new List<float>();
        // From -3, with the hero beyond the boss, over 0, with both on one spot, to 3, with the
        // hero nearer the camera.
        for (var way = -3; way <= 3; way++)
        {
            var ahead = ThirdCamera.instance!.IntoPicture;
            // Four seconds a round for the camera to settle. Both are put back at every step, so
            // that nothing that shifts them adds up.
            for (var step = 0; step < 40; step++)
            {
                Fight.Put(boss, middle);
                Fight.Put(Hero, middle - ahead * way);
                host.Run(0.1f);
            }

            // Heights in the picture run from 0 at its lower edge to 1 at its upper one, so the
            // boss has to fit in from feet to head.
            var (feet, head) = (HeightInPicture(boss, 0), HeightInPicture(boss, ThirdCamera.HeightOf(boss.Object)));
            Assert.True(feet > 0.1f && head < 1, $"{way} paces behind the hero he stands from {feet:0.00} to {head:0.00}");
            Assert.InRange(HeightInPicture(Hero, 0), 0.14f, 0.75f); // above the band with the buttons
            sizes.Add(HerosSize);
            Assert.True(Vector3.Dot(met, ThirdCamera.instance!.IntoPicture) > 0.999f, "the picture has turned, and the player's keys with it");
            if (Math.Abs(way) != 1)
                continue;
            // The vector (into.Z, 0, -into.X) lies across the view, so the product is the sideways
            // gap between the feet as drawn. Both were put on one line along the view, yet one
            // pace apart the bodies have to be more than 0.5 aside from each other.
            var (into, apart) = (ThirdCamera.instance!.IntoPicture, Hero.GetComponent<ModelRenderer>()!.Foot - boss.GetComponent<ModelRenderer>()!.Foot);
            Assert.True(Math.Abs(Vector3.Dot(apart, new Vector3(into.Z, 0, -into.X))) > 0.5f, "one hides the other");
        }

        // Between the largest and the smallest view of the hero over all seven rounds there may be
        // 30 percent.
        Assert.InRange(sizes.Max() / sizes.Min(), 1, 1.3f);

        // The light that is his stays on him only as long as he is fought.
        var body = boss.GetComponent<ModelRenderer>()!;
        var light = body.Lit;
        // With no bossBlood he no longer counts as the one being fought. Two seconds later his
        // light must have sunk, though not below 1.
        GameLibrary.bossBlood = null;
        host.Run(2);
        Assert.InRange(body.Lit, 1, light - 0.01f);
        Assert.Equal(1, body.TakesDye);

        static float HeightInPicture(CharacterState unit, float above) => Camera.Main!.ToViewport(unit.Object.Position + new Vector3(0, above, 0)).Y;
    }

    /// <summary>Who runs to and fro below it doesn't make it flicker.</summary>
    [Fact]
    public void An_order_that_has_been_read_grows_thin_over_a_foe()
    {
        using var level = new LevelTrial(host, 319, "yx_010 10");
        host.Run(0.5f);
        var (foe, line) = (level.Scene.enemy[0], World.FindComponents<DeedLine>().Single());
        var (changes, was) = (0, false);
        // With his AI on, the foe would walk away from under the plate.
        foe.GetComponent<Monster_AI>()!.Enabled = false;
        Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, 5));
        DeedLine.Begin(new Order());
        host.Run(0.3f);
        // For the first moments the plate stays full though a foe is behind it, as nobody can have
        // read it yet.
        Over(0.2f, _ => true);
        Assert.Equal((1, 1), (line.plate.Alpha, line.plate.Colour.A));
        Over(2, _ => true);
        Assert.Equal(1, line.plate.Alpha);
        // Only the colour of the plate has thinned. Its Alpha is still 1.
        Assert.InRange(line.plate.Colour.A, 0, 0.3f);

        changes = 0;
        // Six frames over the foe and six away: in 120 frames that makes some twenty switches, of
        // which the plate may follow four at most.
        Over(4, static frame => frame / 6 % 2 == 0);
        Assert.InRange(changes, 0, 4);
        Over(2, static _ => false);
        Assert.Equal(1, line.plate.Colour.A);

        void Over(float seconds, Func<int, bool> isThere)
        {
            for (var frame = 0; frame < seconds * 30; frame++)
            {
                // The plate goes to a point four fifths up the foe, moved by half its own height,
                // and is set anew in each frame because the foe and the camera may move.
                var face = Camera.Main!.ToScreen(foe.Object.Position + new Vector3(0, 0.8f * ThirdCamera.HeightOf(foe.Object), 0));
                line.plate.Object.Position = ScreenSpace.ToWorld(isThere(frame) ? new Vector2(face.X, face.Y + line.plate.Height / 2) : new Vector2(-500, 0));
                host.Frame();
                // Counts crossings of 0.6 in both directions: growing thin and full again makes
                // two.
                if (line.plate.Colour.A < 0.6f != was)
                    (changes, was) = (changes + 1, !was);
            }
        }
    }

    private sealed class Order : IDeed
    {
        public string Asks => "Knock them out!";
    }

    [Fact]
    public void The_picture_takes_its_time_when_a_guest_leaps_away()
    {
        using var level = new LevelTrial(host, 110, "yx_010 60");
        var (boss, eye) = (Meet(level), ThirdCamera.instance!);
        var (middle, into) = (boss.Object.Position, eye.IntoPicture);
        var (places, sizes) = (new List<float>(), new List<float>());
        // At 30 frames a second, six seconds of rest and then three after the leap.
        for (var frame = 0; frame < 270; frame++)
        {
            Fight.Put(Hero, middle - into);
            // From frame 180 on the guest stands 4 paces to the right. The hero stays put, so
            // whatever he moves in the picture comes from the camera.
            Fight.Put(boss, middle + Maths.RightOf(into) * (frame < 180 ? 0 : 4));
            host.Frame();
            places.Add(Camera.Main!.ToViewport(Hero.Object.Position).X);
            sizes.Add(HerosSize);
        }

        // When the camera looks to the right, the hero slides to the left and his X falls.
        Assert.True(places[180] - places[^1] > 0.05f, $"one doesn't look after him: {places[180]:0.00} {places[^1]:0.00}");
        // The largest shift within ten frames as a share of the whole way. The last start is frame
        // 259, whose partner 269 is the last one recorded. If the whole way is 0.2, no ten frames
        // may take 0.1 or more of it.
        var most = Enumerable.Range(180, 80).Max(frame => MathF.Abs(places[frame + 10] - places[frame])) / (places[180] - places[^1]);
        Assert.True(most < 0.5f, $"{most:P0} of the way in a third of a second: one loses the hero");
        Assert.InRange(sizes.Skip(180).Max() / sizes.Skip(180).Min(), 1, 1.1f);
    }

    [Fact]
    public void Whoever_runs_up_to_the_sea_has_the_picture_stop_with_them_over_the_ground()
    {
        using var level = new LevelTrial(host, 107, "yx_010 60");
        host.Run(1);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Object.Active = false;
        var (place, left) = (Hero.Object.Position, -Maths.RightOf(ThirdCamera.instance!.IntoPicture));
        // How far the ground reaches to the left, up to 6 paces, less a little so that the hero
        // stays on it.
        var far = Navigation.Reaches(place, left * 6) - 0.2f;
        var seen = new List<float>();
        // The hero runs 5 paces a second. The loop goes on for a second after he has reached the
        // edge, while Math.Min holds him there.
        for (var gone = 0f; gone < far + 5; gone += 5 / 30f)
        {
            Fight.Put(Hero, place + left * Math.Min(gone, far));
            host.Frame();
            // The picture gets a fifth of a second to come to rest before it is measured.
            if (gone > far + 1)
                seen.Add(Camera.Main!.ToViewport(Hero.Object.Position).X);
        }

        // He has to stand left of the middle, which shows that the picture stopped before he did.
        // After that it may hardly move.
        Assert.InRange(seen[0], 0.2f, 0.45f);
        Assert.InRange(seen.Max() - seen.Min(), 0, 0.05f);
    }

    [Theory]
    [InlineData(0, 3.5f)]
    [InlineData(2.5f, 2.5f)]
    [InlineData(-2.5f, 2.5f)]
    [InlineData(0, 0)]
    public void Foes_before_the_hero_stand_above_the_buttons_and_never_in_the_hero(float beside, float before)
    {
        using var level = new LevelTrial(host, 301, "yx_010 60");
        host.Run(1);
        var into = ThirdCamera.instance!.IntoPicture;
        var foe = level.Scene.enemy[0];
        foreach (var other in level.Scene.enemy.Where(other => other != foe).ToArray())
            other.Hp(10_000_000, HUDType.DamagePlayer, false, Hero, false);
        foe.GetComponent<Monster_AI>()!.Enabled = false;
        var place = Hero.Object.Position;
        for (var step = 0; step < 30; step++)
        {
            Fight.Put(Hero, place);
            // The foe is put on the camera's side of the hero, where he is drawn lower and comes
            // closest to the buttons. Both are held there for three seconds.
            Fight.Put(foe, place - into * before + new Vector3(into.Z, 0, -into.X) * beside);
            host.Run(0.1f);
        }

        var (own, seen) = (Hero.GetComponent<ModelRenderer>()!.Foot, foe.GetComponent<ModelRenderer>()!.Foot);
        // The case 0, 0 puts both on the same spot, and even then their feet as drawn have to be
        // 0.7 apart.
        Assert.True(Vector3.Distance(own, seen) > 0.7f);
        var at = Camera.Main!.ToViewport(seen);
        Assert.InRange(at.X, 0.1f, 0.9f);
        Assert.InRange(at.Y, 0.12f, 0.9f);
        Assert.InRange(Camera.Main!.ToViewport(own).Y, 0.13f, 0.85f);
    }

    [Fact]
    public void What_meets_many_in_one_moment_has_the_number_of_the_hardest_hit_and_each_is_as_large_as_it_is_high()
    {
        using var level = new LevelTrial(host, 110, "yx_010 60, yx_009 60");
        host.Run(1);
        var foes = level.Scene.enemy.Take(3).ToArray();
        var (numbers, friend) = (HUDAndHPBarManager.instance!, level.Scene.players[1]);
        // So much health that none of them falls while the numbers are counted.
        foreach (var foe in foes)
            foe.maxHp = foe.currentHp = 100_000_000;
        host.Run(3); // until the picture has sunk to the hero
        foreach (var (i, foe) in foes.Index())
        {
            foe.GetComponent<Monster_AI>()!.Enabled = false;
            Fight.Put(foe, Hero.Object.Position + Maths.RightOf(ThirdCamera.Into) * (1.8f + i)); // no number has to give way to the hero
        }

        Strike(apart: 0);
        var struck = new[] { "100", "Crit 200", "400" };
        // All three blows came without time between them, so of 100, 200 and 400 only the hardest
        // may be shown. Other numbers of the fight are left out by Intersect.
        Assert.Equal(["400"], Labels().Select(static label => label.Text).Intersect(struck)); // the fight goes on: the hero is hurt, too
        host.Run(1);
        Strike(apart: 0.21f);
        var labels = Labels();
        labels.RemoveAll(label => !struck.Contains(label.Text));
        // Labels come sorted by font size and struck by damage, so equal order means that a harder
        // hit has the larger number.
        Assert.Equal(struck, labels.Select(static label => label.Text));
        for (var i = 0; i < labels.Count; i++)
        {
            for (var other = 0; other < i; other++)
            {
                var way = Vector2.Abs(ScreenSpace.FromWorld(labels[i].Object.Position) - ScreenSpace.FromWorld(labels[other].Object.Position));
                // Two labels are apart when they clear each other in one direction. Four fifths of
                // the half sizes is enough: widths of 60 and 40 need 40 between their middles.
                var room = (labels[i].PrintedSize + labels[other].PrintedSize) / 2 * 0.8f;
                Assert.True(way.X >= room.X || way.Y >= room.Y, $"{labels[i].Text} lies on {labels[other].Text}");
            }
        }

        void Strike(float apart)
        {
            foreach (var (i, foe) in foes.Index())
            {
                // With apart at 0 no time passes in the loop and the hits fall into one moment.
                // Otherwise there is a wait before the second and the third.
                host.Run(i * apart > 0 ? apart : 0);
                foe.LastBlow = null;
                numbers.HUD(foe.Object, 100 * (1 << i), i == 1 ? HUDType.Crit : HUDType.DamagePlayer, 0, Hero);
                numbers.HUD(foe.Object, 77, HUDType.DamagePlayer, 0, friend);
            }

            numbers.HUD(friend.Object, 7, HUDType.DamageEnemy, 0, foes[0]);
            host.Run(0.05f);
        }

        static List<Label> Labels() => [.. UiRoot.Current!.Object.GetComponentsBelow<HUDText>().SelectMany(static text => text.Object.GetComponentsBelow<Label>()).OrderBy(static label => label.FontSize)];
    }

    [Fact]
    public void Who_loses_their_hero_is_told_whom_they_steer_now()
    {
        using var level = new LevelTrial(host, 110, "yx_010 60, yx_009 60");
        host.Run(1);
        // Hero asks the manager anew at every use, so the fallen one has to be kept before the
        // blow changes whom it gives.
        var (fallen, next) = (Hero, level.Scene.players[1]);
        Fight.Put(next, fallen.Object.Position + new Vector3(0, 0, 3)); // a friend at hand would pull them up
        fallen.Hp(100_000_000, HUDType.DamagePlayer, false, level.Scene.enemy[0], false);
        host.Run(0.5f);
        Assert.Same(next, Hero);
        var told = SceneUIManager.instance!.gamePrompt!;
        Assert.True(told.change.ActiveInTree);
        Assert.Equal("You're down!, Skerry goes on for you", $"{told.changeFallen.Text}, {told.changeNow.Text}");
        host.Run(3);
        Assert.False(told.change.ActiveInTree);
    }

    [Fact]
    public void Whoever_shoots_at_a_boss_doesnt_stay_in_his_body()
    {
        using var level = new LevelTrial(host, 110, "yx_009 60");
        host.Run(1);
        var boss = level.Scene.enemy[0];
        foreach (var foe in level.Scene.enemy)
        {
            foe.GetComponent<Monster_AI>()!.Enabled = false;
            foe.maxHp = foe.currentHp = 100_000_000;
            // The others go 12 paces off, so that the boss is the one at hand to shoot at.
            if (foe != boss)
                Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, 12));
        }

        // An ordinary foe is made a boss by his state alone.
        boss.CharData!.state = Modestatus.Boss;
        Fight.Put(boss, Hero.Object.Position + new Vector3(0, 0, 0.1f));
        host.Run(1);
        // Before a key is pressed they stay in one another. Only the attack may move them apart,
        // and no farther than the hero can still reach.
        Assert.InRange(Away(), 0, 0.2f);
        hands.Press(Key.Space);
        host.Run(2);
        Assert.InRange(Away(), 0.6f, Hero.AttackRange);
        Assert.True(boss.currentHp < boss.maxHp);

        float Away() => Vector3.Distance(boss.Object.Position, Hero.Object.Position);
    }

    /// <summary>Their flight would end far above the picture, or beside it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(70)]
    [InlineData(-70)]
    public void Whoever_is_sent_off_is_seen_to_the_end(float aside)
    {
        using var level = new LevelTrial(host, 101, "yx_010 60");
        host.Run(1);
        var (foe, into) = (level.Scene.enemy[0], ThirdCamera.instance!.IntoPicture);
        Fight.Put(foe, Hero.Object.Position + into * 2);
        host.Run(0.5f);
        // The flight goes into the picture or 70 degrees to either side of that.
        FliesOff.Begin(foe, Hero, Vector3.Transform(into, Maths.Turn(aside, Vector3.UnitY)), high: 5, isStraight: true);
        var (body, seen) = (foe.GetComponent<ModelRenderer>()!, 0);
        // Ends with the foe's death, at the latest after 600 frames, and the feet have to be in
        // the picture in every one of them.
        for (; !foe.isDie && seen < 600; seen++)
        {
            host.Frame();
            var at = Camera.Main!.ToViewport(body.Foot);
            Assert.True(at is { X: > 0 and < 1, Y: > 0.1f and < 1 }, $"after {seen} pictures it is at {at}");
        }

        // Fewer than 10 frames would be no flight to see, and 600 would mean that the foe never
        // died.
        Assert.InRange(seen, 10, 599);
    }

    [Fact]
    public void Numbers_lie_on_no_button_wherever_their_unit_goes_and_on_nobody_who_cheers()
    {
        using var level = new LevelTrial(host, 101, "yx_010 60");
        host.Run(1);
        var (foe, into) = (level.Scene.enemy[0], ThirdCamera.instance!.IntoPicture);
        foe.GetComponent<Monster_AI>()!.Enabled = false;
        var seen = 0;
        for (var way = -3; way <= 3; way++)
        {
            // The number is made before its unit is moved, so it has to keep off the edges and the
            // buttons wherever the unit then goes.
            HUDAndHPBarManager.instance!.HUD(foe.Object, 7885, HUDType.Crit, 0, Hero);
            Fight.Put(foe, Hero.Object.Position + new Vector3(into.Z, 0, -into.X) * way - into);
            for (var step = 0; step < 4; step++)
            {
                host.Run(0.1f);
                foreach (var label in Labels().Where(static label => label is { Alpha: > 0, Object.ActiveInTree: true }))
                {
                    // Half the printed width, scaled as the label is at this moment, so that the
                    // edges are measured and not just the middle.
                    var (at, half) = (ScreenSpace.FromWorld(label.Object.Position), label.PrintedSize.X / 2 * label.Object.LocalScale.X);
                    Assert.InRange(at.X - half, 20, 1260);
                    Assert.InRange(at.X + half, 20, 1260);
                    Assert.True(at.Y - label.PrintedSize.Y / 2 > 84, "it lies on the buttons");
                    seen++;
                }
            }
        }

        // Without this the test would pass if no number were ever visible.
        Assert.True(seen > 10);
        HUDAndHPBarManager.instance!.HUD(foe.Object, 7885, HUDType.Crit, 0, Hero);
        level.Scene.WinCondition(true, false);
        // No frame runs after the victory: the numbers have to be gone at once.
        Assert.DoesNotContain(Labels(), static label => label.Object.ActiveInTree);

        // Takes in hidden labels too, so callers have to look at ActiveInTree themselves.
        static IEnumerable<Label> Labels() => UiRoot.Current!.Object.GetComponentsBelow<HUDText>(withInactive: true).SelectMany(static text => text.Object.GetComponentsBelow<Label>(withInactive: true));
    }

    [Fact]
    public void Winners_stay_in_the_picture_when_a_leap_ends_after_the_victory()
    {
        using var level = new LevelTrial(host, 101, "yx_010 60, yx_007, yx_009");
        host.Run(1);
        level.Scene.WinCondition(true, false);
        host.Run(0.2f);
        var into = ThirdCamera.instance!.IntoPicture;
        for (var step = 0; step < 12; step++)
        {
            // Twelve frames of 0.3 make a leap of 3.6 paces in 0.4 seconds, begun when the victory
            // is already declared.
            Fight.Put(Hero, Hero.Object.Position + into * 0.3f);
            host.Frame();
            foreach (var winner in level.Scene.friendly)
            {
                var foot = winner.GetComponent<ModelRenderer>()!.Foot;
                // Checked for every winner in every frame, as the camera may not lose one even
                // while it catches up.
                Assert.InRange(Camera.Main!.ToViewport(foot).Y, 0.1f, 0.5f);
                Assert.InRange(Camera.Main!.ToViewport(foot + new Vector3(0, ThirdCamera.HeightOf(winner.Object), 0)).Y, 0.4f, 0.9f);
            }
        }
    }

    /// <summary>Up to a level's guest, who then only stands there.</summary>
    private CharacterState Meet(LevelTrial level)
    {
        // The hero can hardly die on the way, which would change whom Hero gives.
        Hero.maxHp = Hero.currentHp = 100_000_000;
        hands.Press(Key.W);
        // At most 60 seconds of running with W held, while ordinary foes are struck down every
        // half second. If no guest appears by then, reading him below fails the test.
        for (var time = 0; time < 120 && GameLibrary.bossBlood.Alive()?.Boss.Alive() == null; time++)
        {
            // Copied first, since a death may take a foe out of the list. Whoever has the state
            // Boss is spared.
            foreach (var foe in level.Scene.enemy.Where(static foe => foe.state != Modestatus.Boss).ToArray())
                foe.Hp(10_000_000, HUDType.DamagePlayer, false, Hero, false);
            host.Run(0.5f);
        }

        hands.Release(Key.W);
        // His AI is left on for five more seconds, so that he has entered the fight before he is
        // stopped.
        host.Run(5);
        var boss = GameLibrary.bossBlood!.Boss!;
        boss.GetComponent<Boss_AI>()!.Enabled = false;
        return boss;
    }
}
