"""The two-dimensional spectra of the sample document on paper."""
import subprocess

from PIL import Image

from screen import press, suite_file, wait_for

RED, BLUE, WHITE = (255, 0, 0), (0, 0, 255), (255, 255, 255)


def test_raster_and_contours_are_printed_in_their_colours(start, tmp_path):
    editor = start(suite_file("samples/spectra.vx2"))
    press("ctrl+p")
    editor.finish_dialog("^Print$", "Return")
    editor.choose_file("^Print to PDF$", "page.pdf")
    wait_for((tmp_path / "page.pdf").exists, "the job")

    subprocess.run(["pdfimages", "-png", "page.pdf", "plot"], cwd=tmp_path, check=True)
    raster, contours = (set(Image.open(path).convert("RGB").getdata()) for path in sorted(tmp_path.glob("plot-*.png")))
    assert BLUE in raster and any(red > blue + 100 for red, _, blue in raster)
    assert contours == {RED, BLUE, WHITE}
