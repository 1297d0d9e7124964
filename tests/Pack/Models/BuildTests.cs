/*
 * Builds units and places from short texts and checks the shape, clips, colours and bytes that
 * come out. A test adds its own lines to Unit or writes a theme, has Samples.BookWith put them
 * beside the common kit, and hands the book to UnitBuilder or PlaceBuilder. For places it swaps
 * the theme's name in Samples.Plan. Corners are stored in whole steps, so a position is the mesh's
 * origin plus the corner times its grain. Where a test reads back what was written, it checks the
 * file format too.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack.Tests;

public class BuildTests
{
    /// <summary>
    /// It ends without a line break, so additions begin with one. An indented line then still
    /// belongs to unit a, while a heading starts something new.
    /// </summary>
    private const string Unit = """
        unit a
          body size 1.5
          handr box main size .2,.2,.2 bevel 0
          head ball main at 0,.25,0 size .5,.5,.5
        """;

    [Fact]
    public void A_unit_has_its_right_hand_on_the_right_and_its_size_in_paces()
    {
        var unit = UnitBuilder.Build(Samples.BookWith(Unit), "a");

        Assert.True(unit.Skeleton.Joints[(int)Bone.HandR].X > 0);
        // Size 1.5 should come out 1.5 * 0.8 = 1.2 high; the range allows 0.08 either way.
        Assert.InRange(unit.Plain.High.Y, 0.8f * 1.4f, 0.8f * 1.6f);
        Assert.Contains(unit.Plain.Vertices, vertex => vertex.Bone == (int)Bone.HandR);
        // Unit writes no clip, yet these four have to be there.
        Assert.Equal(["attack", "die", "idle", "run"], unit.Clips.Keys.Order());
        AssertFacesOutwards(unit.Plain);
    }

    [Fact]
    public void A_better_weapon_is_only_seen()
    {
        // The star in hand* lets one piece serve both hands: fine puts it on the right, rare on
        // the left. It is 2 long beside a hand of .2, so that High or Girth would tell if it were
        // counted.
        const string trims = "\n\npiece gilt\n  hand* box main size .1,2,.1 bevel 0";
        var (plain, better) = (UnitBuilder.Build(Samples.BookWith(Unit), "a"), UnitBuilder.Build(Samples.BookWith(Unit + "\n  fine gilt handr\n  rare gilt handl" + trims), "a"));

        // Levels 0 and 3 have no trim in this text and give null.
        Assert.Equal((null, better.Trims[0], better.Trims[1], null), (better.Trim(0), better.Trim(1), better.Trim(2), better.Trim(3)));
        Assert.All(better.Trims[0].Vertices, static corner => Assert.Equal((int)Bone.HandR, corner.Bone));
        Assert.Equal((plain.Plain.High, plain.Girth, plain.IsLeftHanded), (better.Plain.High, better.Girth, better.IsLeftHanded));
        Assert.Null(plain.Trim(2));
    }

    [Fact]
    public void Whoever_has_eyes_shuts_them_and_keeps_hat_hair_and_head()
    {
        // Ink and hair have the same colour, and white is also used behind the head and on the
        // hair. Colour alone therefore does not tell what is an eye.
        const string face = "\n  tones ink=#101020 hair=#101020 white=#ffffff mouth=#802020\n  head ball ink at .1,.2,.2 size .08,.13,.04 both; ball white at .08,.25,.22 size .03,.04,.02 both; ball white at .2,.6,-.1 size .2,.3,.05 both; ball mouth at 0,.1,.2 size .1,.02,.03; ball hair at .2,.4,.1 size .12,.3,.08 both; ball white at .2,.4,.15 size .03,.04,.02 both";
        var unit = Model.Read(UnitBuilder.Build(Samples.BookWith(Unit + face), "a").Write(), "a");

        // One look shuts the eyes and opens the mouth, so both are measured against the same
        // resting face.
        var (open, shut) = (Heights(default), Heights(new Vector3(1, 0, 1)));

        Assert.Equal((Bone.Head, true), (unit.Skeleton.Face.On, unit.Skeleton.Face.HasMouth));
        Assert.All((int[])[Countenance.Left, Countenance.Right], eye => Assert.True(shut[eye] < open[eye] / 4));
        Assert.True(shut[Countenance.Speaks] > open[Countenance.Speaks] * 1.5f);
        // If hat or hair had been taken for part of an eye, the head would lose height here, or
        // the open eye below would be too tall.
        Assert.Equal(open[(int)Bone.Head], shut[(int)Bone.Head], 3);
        Assert.True(open[Countenance.Left] < open[(int)Bone.Head] / 3);

        Dictionary<int, float> Heights(Vector3 look)
        {
            // The array is as long as CarrierCount because corners may also hang on the eyes and
            // the mouth, whose numbers index it like those of bones.
            var bones = new Matrix4x4[Skeleton.CarrierCount];
            unit.Skeleton.Solve(new Pose { [Track.Face] = look }, bones);
            return unit.Plain.Vertices.GroupBy(static corner => (int)corner.Bone).ToDictionary(static part => part.Key, part =>
            {
                var up = part.Select(corner => Vector3.Transform(unit.Plain.Origin + new Vector3(corner.X, corner.Y, corner.Z) * unit.Plain.Grain, bones[corner.Bone]).Y).ToList();
                return up.Max() - up.Min();
            });
        }
    }

    [Fact]
    public void A_skill_may_strike_at_its_own_times_in_every_outfit()
    {
        // The blow falls at 1, is held for .3 and rests for .2, which makes 1.5. The clip is named
        // after unit a and has to reach a_b as well.
        const string skill = "clip a-skill4\n  poses blow .5 1 hold .3 rest .2; cast .4 .9; hit 1";
        foreach (var name in (string[])["a", "a_b"])
        {
            var clip = UnitBuilder.Build(Samples.BookWith(Unit.Replace("unit a", "unit " + name) + "\n" + skill), name).Clips["skill4"];

            Assert.Equal(1.5f, clip.Length, 3);
            Assert.Equal([new(PoseDeed.Cast, 0.4f), new(PoseDeed.Cast, 0.9f), new PoseMoment(PoseDeed.Hit, 1)], clip.Moments);
        }
    }

    [Fact]
    public void A_move_is_held_still_before_a_late_blow_and_swings_on_after_it()
    {
        // With the pose swing-on in the text the move goes on after the blow; a spin of 360 ends
        // where it began, so the unit can return to its stance.
        const string moves = """

            pose swing-on
              like swing spin 0,360,0

            clip a-attack1
              poses swing blow 1 hold .3 rest .5; cast .9; hit 1; shake 2
            """;
        var unit = UnitBuilder.Build(Samples.BookWith(Unit + moves), "a");
        var clip = unit.Clips["attack1"];

        Assert.Equal(At(0.6f)[Track.Turn].Y, At(0.88f)[Track.Turn].Y, 4f);
        // Swing-up lifts the hand by 1 and swing by .5; more than .8 shows that it is the raised
        // pose that is held.
        Assert.True(At(0.5f)[Track.HandR].Y > unit.Stance[Track.HandR].Y + 0.8f);
        // A time beyond the end gives the last pose, in which the full turn is complete; just
        // before the blow it has not begun.
        Assert.Equal((0f, 360f), (At(0.9f)[Track.Spin].Y, MathF.Abs(At(clip.Length + 1)[Track.Spin].Y)));
        Assert.Equal(unit.Stance[Track.HandR], At(clip.Length + 1)[Track.HandR]);
        // The number after shake is its strength and not a time; it falls together with the blow
        // at 1.
        Assert.Contains(new PoseMoment(PoseDeed.Shake, 1, 2), clip.Moments);
        Assert.Equal(clip.Length, unit.Clips["attack"].Length);

        Pose At(float time)
        {
            var pose = new Pose();
            clip.Sample(time, pose);
            return pose;
        }
    }

    [Fact]
    public void A_place_keeps_the_coordinates_of_its_plan()
    {
        var place = PlaceBuilder.Build(Samples.BookWith(), Samples.Plan);

        var post = Assert.Single(place.Spots, spot => spot.Name == "post");
        // Positions are rounded before they are compared, so a small error in the numbers does not
        // count.
        Assert.Equal((1f, 9f, 90f), (MathF.Round(post.Position.X, 3), MathF.Round(post.Position.Z, 3), post.Turn));
        // A spot alone would not show that anything was built there, so some mesh that throws a
        // shadow must reach around (1, 9).
        Assert.Contains(place.Meshes, mesh => mesh.CastsShadow && mesh.Low.X < 1 && mesh.High.X > 1 && mesh.Low.Z < 9
            && mesh.High.Z > 9);
        Assert.Contains(new Vector2(6, 10), place.Outline);
        Assert.All(place.Meshes.Where(mesh => !mesh.CastsShadow),
            mesh => Assert.All(mesh.Vertices, vertex => Assert.True(vertex.NormalY >= 0)));
    }

    [Fact]
    public void A_floor_has_no_holes_where_one_tone_ends_and_the_next_begins()
    {
        const string themes = "theme plain\n  floor grass\n\ntheme mixed\n  floor grass stone main stone";
        // Replace minds the case, so the scene's name "Meadow" stays and the theme alone changes.
        var areas = new[] { "plain", "mixed" }.Select(theme =>
            PlaceBuilder.Build(Samples.BookWith(themes), Samples.Plan.Replace("meadow", theme)).Meshes.Sum(Area)).ToArray();

        // The outline is 6 by 10, so the ground has to cover more than those 60. Without this, two
        // empty places would pass as equal.
        Assert.True(areas[0] > 60);
        Assert.Equal(areas[0], areas[1], areas[0] * 0.001f);
    }

    [Fact]
    public void Soft_ground_lies_everywhere_once_and_its_splinters_are_lit_like_the_rest()
    {
        const string theme = "theme sand\n  floor grass stone main step .7\n  grain per 200 long .5,1.4 wide .08";
        var meshes = PlaceBuilder.Build(Samples.BookWith(theme), Samples.Plan.Replace("meadow", "sand")).Meshes.Where(mesh => !mesh.CastsShadow).ToList();
        // Cutting off the theme's last line gives the same ground without splinters, which would
        // lie over it and be counted twice.
        var bare = PlaceBuilder.Build(Samples.BookWith(theme[..theme.LastIndexOf('\n')]), Samples.Plan.Replace("meadow", "sand")).Meshes
            .Where(mesh => !mesh.CastsShadow).SelectMany(Faces).ToList();

        // A normal straight up is 127, so more than 110 allows just a slight tilt.
        Assert.All(meshes, mesh => Assert.All(mesh.Vertices, corner => Assert.True(corner.NormalY > 110)));
        // The uneven starts and steps keep the points off the edges of faces, where Holds would
        // find none. They stay about half a unit inside the outline.
        for (var x = 0.513f; x < 5.5f; x += 0.097f)
        {
            for (var z = 0.517f; z < 9.5f; z += 0.093f)
                Assert.Equal(1, bare.Count(face => Holds(face, new Vector2(x, z))));
        }

        static IEnumerable<Vector2[]> Faces(Mesh mesh) => mesh.Triangles.Chunk(3).Select(face =>
            Array.ConvertAll(face, corner => new Vector2(mesh.Origin.X + mesh.Vertices[corner].X * mesh.Grain, mesh.Origin.Z + mesh.Vertices[corner].Z * mesh.Grain)));

        static bool Holds(Vector2[] face, Vector2 point)
        {
            // The sign tells on which side of an edge the point lies. Three equal signs mean
            // inside, whichever way the face runs; a point on an edge gives 0 and is in neither.
            var sides = Enumerable.Range(0, 3).Select(i => (face[(i + 1) % 3] - face[i], point - face[i])).Select(s => s.Item1.X * s.Item2.Y - s.Item1.Y * s.Item2.X).ToList();
            return sides.TrueForAll(side => side > 0) || sides.TrueForAll(side => side < 0);
        }
    }

    [Fact]
    public void What_a_mosaic_hides_of_itself_is_left_out()
    {
        // Both inlays have the same place and shape, and gold comes later. So blue must be seen,
        // and next to nothing may be left of the red below it.
        const string theme = "theme court\n  tones own=#00ff00 low=#ff0000 gold=#0000ff\n  slabs own own rounds around 3,5 out 0,1 over 9 motley 0\n"
            + "  inlay low at 3,5 rows .5,-.5 .5,0 .5,.5\n  inlay gold at 3,5 rows .5,-.5 .5,0 .5,.5";
        var meshes = PlaceBuilder.Build(Samples.BookWith(theme), Samples.Plan.Replace("meadow", "court")).Meshes;

        Assert.True(AreaOf(corner => corner.Blue > 200 && corner.Red < 90) > 0.1f);
        Assert.InRange(AreaOf(corner => corner.Red > 200 && corner.Green < 90), 0, 0.025f);

        // A face counts by the colour of its first corner. The corners are all kept, so the
        // numbers in the triangles stay valid.
        float AreaOf(Func<MeshVertex, bool> isMeant) => meshes.Sum(mesh =>
            Area(new Mesh(mesh.Origin, mesh.Grain, mesh.Vertices, [.. mesh.Triangles.Chunk(3).Where(face => isMeant(mesh.Vertices[face[0]])).SelectMany(face => face)])));
    }

    [Fact]
    public void A_wash_colours_the_ground_near_what_it_is_about_and_an_unseen_thing_only_throws_its_shadow()
    {
        // The wash is full up to .5 and gone from 1 on. The checks at .45 and 1.05 keep clear of
        // both borders, and ragged 0 leaves them round.
        const string theme = "theme court\n  tones own=#00ff00 red=#ff0000\n  floor own\n  wash red around 3,5 out .5,1 share 1 ragged 0\n  light clouds .3\n  strew sail per 99\n\npiece sail\n  root box own unseen at 0,3,0 size 1,.1,1";
        // Writing and reading come between, so the clouds and the unseen mesh are checked as they
        // are after loading.
        var place = Place.Read(PlaceBuilder.Build(Samples.BookWith(theme), Samples.Plan.Replace("meadow", "court")).Write(), "");

        var ground = place.Meshes.Where(static mesh => !mesh.CastsShadow).SelectMany(static mesh => mesh.Vertices.Select(corner =>
            (Far: Vector2.Distance(new(mesh.Origin.X + corner.X * mesh.Grain, mesh.Origin.Z + corner.Z * mesh.Grain), new(3, 5)), corner.Red, corner.Green))).ToList();
        Assert.All(ground.Where(static corner => corner.Far < 0.45f), static corner => Assert.Equal((255, 0), (corner.Red, corner.Green)));
        Assert.All(ground.Where(static corner => corner.Far > 1.05f), static corner => Assert.True(corner.Green > corner.Red));
        Assert.Contains(place.Meshes, static mesh => mesh is { IsUnseen: true, CastsShadow: true, Things.Length: 0 });
        Assert.Equal(0.3f, place.Light.Clouds);
    }

    /// <summary>Of its shadow at noon, counted as often as something lies there.</summary>
    private static float Area(Mesh mesh) => mesh.Triangles.Chunk(3).Sum(face =>
    {
        // Half the cross product of two sides is the area in steps, and the grain is applied once
        // for each direction. Upright faces add nothing, and since the sign is dropped, faces that
        // overlap add up.
        Vector2 a = At(face[0]), b = At(face[1]) - a, c = At(face[2]) - a;
        return MathF.Abs(b.X * c.Y - b.Y * c.X) / 2 * mesh.Grain * mesh.Grain;

        Vector2 At(ushort corner) => new(mesh.Vertices[corner].X, mesh.Vertices[corner].Z);
    });

    [Fact]
    public void A_place_seen_along_the_ground_is_coarser_far_away_but_covers_the_same()
    {
        const string theme = "theme court\n  tones wide=#ff0000\n  slabs wide wide gap 0 over 9";
        var plan = Samples.Plan.Replace("meadow", "court");
        // The text replaced must stand in Samples.Plan exactly like this; otherwise the angle
        // stays at 42 and no mesh has a far version.
        var level = PlaceBuilder.Build(Samples.BookWith(theme), plan.Replace("\"verticalAngle\": 42", "\"verticalAngle\": 14"));
        var paving = level.Meshes.Where(mesh => mesh.Far is not null && !mesh.CastsShadow).ToList();

        Assert.All(PlaceBuilder.Build(Samples.BookWith(theme), plan).Meshes, mesh => Assert.Null(mesh.Far));
        Assert.NotEmpty(paving);
        Assert.All(paving, mesh => Assert.True(mesh.Far!.Triangles.Length * 3 < mesh.Triangles.Length));
        // Fewer triangles must not mean holes: the coarse mesh covers the same ground to within
        // one percent.
        Assert.Equal(paving.Sum(Area), paving.Sum(mesh => Area(mesh.Far!)), paving.Sum(Area) * 0.01f);
        var read = Place.Read(level.Write(), "");
        // Meshes without a far version give null on both sides, so it is also checked that none is
        // gained in the file.
        Assert.Equal(level.Meshes.Select(mesh => mesh.Far?.Triangles.Length), read.Meshes.Select(mesh => mesh.Far?.Triangles.Length));
    }

    [Fact]
    public void A_sea_of_water_knows_how_far_its_shore_is()
    {
        // The ground falls away outside the outline and sinks below the sea at -.5. The outline
        // begins at x = 0, so corners left of -5 are well out in the water.
        const string theme = "theme island\n  tones sea=#3f8fc0~ sand=#a08d80\n  floor sand rise 0,0 4,-2 30,-2\n  sea sea sand at -.5 shore 1";
        var water = PlaceBuilder.Build(Samples.BookWith(theme), Samples.Plan.Replace("meadow", "island")).Meshes.Where(mesh => mesh.IsWater)
            .SelectMany(mesh => mesh.Vertices.Select(corner => (At: mesh.Origin.X + corner.X * mesh.Grain, Far: corner.Open))).ToList();

        Assert.Equal(0, water.Min(corner => corner.Far));
        Assert.All(water.Where(corner => corner.At < -5), corner => Assert.True(corner.Far > 150));
    }

    [Theory]
    [InlineData("rounds")]
    [InlineData("boards 2 turn 30 size .4")]
    public void Paving_with_a_place_of_its_own_has_clean_borders_and_a_mosaic_stays_within_its_shape(string layout)
    {
        var theme = $"theme court\n  tones wide=#ff0000 own=#00ff00 gold=#0000ff\n  slabs own own {layout} around 3,5 out 0,1 over 9 motley 0\n"
            + "  slabs wide wide over 9 motley 0\n  inlay gold at 3,5 rows .5,-.5 .5,.5";
        // Positions are taken from (3, 5), the middle of the round paving, so that a length is the
        // distance from it.
        var corners = PlaceBuilder.Build(Samples.BookWith(theme), Samples.Plan.Replace("meadow", "court")).Meshes.SelectMany(mesh => mesh.Vertices.Select(corner =>
            (At: new Vector2(mesh.Origin.X + corner.X * mesh.Grain, mesh.Origin.Z + corner.Z * mesh.Grain) - new Vector2(3, 5), corner.Red, corner.Green, corner.Blue))).ToList();
        var (wide, own, gold) = (corners.FindAll(corner => corner.Red > 200 && corner.Green < 90), corners.FindAll(corner => corner.Green > 200 && corner.Red < 90),
            corners.FindAll(corner => corner.Blue > 200 && corner.Red < 90));

        // The round paving must fill its radius of 1 without crossing it, and the wide one must
        // begin about there, with neither a broad gap nor an overlap.
        Assert.InRange(own.Max(corner => corner.At.Length()), 0.9f, 1.01f);
        Assert.InRange(wide.Min(corner => corner.At.Length()), 0.95f, 1.2f);
        // An inlay's .5 is divided by Sculptor.Pace, whereas the paving's radius of 1 comes out as
        // 1.
        Assert.InRange(gold.Max(corner => MathF.Max(MathF.Abs(corner.At.X), MathF.Abs(corner.At.Y))), 0.15f, 0.5f / Sculptor.Pace + 0.01f);
    }

    [Fact]
    public void The_same_text_gives_the_same_bytes()
    {
        // The place below is the harder case: its theme strews posts, whose spots must follow from
        // the text and not differ from one build to the next.
        Assert.Equal(UnitBuilder.Build(Samples.BookWith(Unit), "a").Write(),
            UnitBuilder.Build(Samples.BookWith(Unit), "a").Write());
        Assert.Equal(PlaceBuilder.Build(Samples.BookWith(), Samples.Plan).Write(),
            PlaceBuilder.Build(Samples.BookWith(), Samples.Plan).Write());
    }

    /// <summary>In the game's space triangles run clockwise seen from outside, as their normals say.</summary>
    private static void AssertFacesOutwards(Mesh mesh)
    {
        for (var i = 0; i < mesh.Triangles.Length; i += 3)
        {
            var (a, b, c) = (mesh.Vertices[mesh.Triangles[i]], mesh.Vertices[mesh.Triangles[i + 1]],
                mesh.Vertices[mesh.Triangles[i + 2]]);
            // The normal of the first corner must point the same way as the cross product. A face
            // without area gives 0 and fails too. The corners may stay in steps, as one grain for
            // all directions changes no sign.
            var face = Vector3.Cross(Place(b) - Place(a), Place(c) - Place(a));
            Assert.True(Vector3.Dot(face, new Vector3(a.NormalX, a.NormalY, a.NormalZ)) > 0);
        }

        static Vector3 Place(MeshVertex vertex) => new(vertex.X, vertex.Y, vertex.Z);
    }
}
