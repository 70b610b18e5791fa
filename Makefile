# make play      builds and opens the app; EDITION=minigames opens the small edition
# make package   writes a Debian package for families to build/
# make inspect   the same as a development build, with the developer's panel; SCENE=name opens that scene
# make test      builds and runs every test; ONLY=name runs those whose name holds it
# make races     runs the engine in real time, with all its threads, and looks for what two of them change at once
# make soak      wild and helpful children play for simulated HOURS=8 under the sanitizers; SEED=1, and RUN=n repeats one hour
# make browser   signs a parent in through Chromium, which it installs
# make bench     measures speed and memory, and the longest frame of each game's whole play
# make games     lists the catalogue, one game a line: module, name, controller
# make sheet     writes pictures of play to build/sheets: GAME=name,name or MODULE=name
# make shot      writes a picture of a running scene: SCENE=name AT=seconds SIZE=1280x720 OUT=file.png
# make ... FOCUS=minigames/story   builds only the shared code and those folders of src/, and lists only their games
# make voices    records the English and German lines that have no recording yet; the first time it installs what speaks them
# make format    lays out the C++ files; format-check only names those that need it

SHELL := /bin/bash
EDITION ?= toddler
HOURS ?= 8
AT ?= 1
SIZE ?= 1280x720
OUT ?= build/shots/$(SCENE).png

$(foreach folder,$(FOCUS),$(if $(wildcard src/$(folder) src/$(folder).cpp src/$(folder).h),,$(error FOCUS: there is no src/$(folder))))

FORMAT = find src tests cmake -name '*.cpp' -o -name '*.h' | xargs -P8 -n16

.PHONY: help play package inspect test races soak browser bench games sheet shot voices format format-check include-check setup release debug threads

help:
	@sed -n 's/^# make/make/p' Makefile

play: release
	@if [ -n "$$DISPLAY$$WAYLAND_DISPLAY" ]; then \
	  build/release/lumo --edition '$(EDITION)'; \
	else \
	  echo 'There is no display: the app plays by itself and writes what a child would see to build/pictures.'; \
	  build/release/lumo --headless --play-pictures build/pictures; \
	fi

package: release
	@tools/make_package

inspect: debug
	@cmake --build build/debug -- lumo
	@build/debug/lumo --edition '$(EDITION)' --debug-tools $(if $(SCENE),--scene '$(SCENE)')

test: $(if $(ONLY)$(FOCUS),,format-check include-check) debug
	@tools/run_tests build/debug/lumo_tests '$(ONLY)'

races: threads
	@tools/run_tests build/threads/lumo_tests

soak: debug
	@tools/soak build/debug/lumo_tests '$(HOURS)' '$(or $(SEED),1)' $(RUN)

browser: debug
	@tools/try_browser build/debug/lumo_tests

bench: release
	@GLIBC_TUNABLES=glibc.malloc.hugetlb=1 build/release/lumo --bench # large memory pages, which Debian gives unasked
	@cmake --build build/release -- lumo_tests > /dev/null && tools/longest_frames build/release/lumo_tests

games:
	@$(MAKE) --no-print-directory debug >&2
	@set -o pipefail; build/debug/lumo_tests games | cut -f1-3

sheet: $(if $(GAME)$(MODULE),debug)
	@tools/sheet build/debug/lumo_tests '$(GAME)' '$(MODULE)'

shot: $(if $(SCENE),debug)
	@[ -n '$(SCENE)' ] || { echo 'Which scene? make shot SCENE=name'; exit 1; }
	@mkdir -p '$(dir $(OUT))'
	@build/debug/lumo_tests shot '$(SCENE)' $(AT) $(SIZE) '$(OUT)' && echo '$(OUT)'

voices: setup
	@tools/voices/record

# Twice, for once in a while it wants to change its own work.
format: setup
	@$(FORMAT) clang-format-19 -i
	@$(FORMAT) clang-format-19 -i

format-check: setup
	@$(FORMAT) sh -c 'clang-format-19 --dry-run "$$@" 2>&1 | sed -n "s/:.* warning: .*//p" | sort -u' sh \
	  | grep . && { echo 'These files need "make format".'; exit 1; } || true

include-check:
	@tools/check_includes

# What a copied folder brings along from its old place is configured anew.
threads: FOCUS = engine
release debug threads: setup
	@grep -qs ':INTERNAL=$(CURDIR)$$' build/$@/CMakeCache.txt || fresh=--fresh; cmake --preset $@ $$fresh -DFOCUS='$(FOCUS)' > /dev/null
	@echo 'Building build/$@'
	@[ -t 1 ] || quiet=--quiet; cmake --build build/$@ -- $$quiet $(if $(filter release,$@),lumo,lumo_tests)

setup:
	@tools/setup
